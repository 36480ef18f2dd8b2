/// <reference types="vite/client" />
import type { LocaleCode } from "@shared/i18n/locales";
import type { Bridge } from "@shared/ipc/bridge";

declare module "react" {
  interface CSSProperties {
    [customProperty: `--${string}`]: string | number | undefined;
  }
}

declare global {
  const COMPILED_FOR_PACKAGING: boolean;
  var __zod_globalConfig: import("zod").core.$ZodConfig | undefined;

  /** The bridge puts each of its objects on the window before any page code runs. */
  interface Window extends Bridge {
    /** Only set by tests. Called with each text that the interface looks up, and with its translation. */
    noteText?: (text: string, translated: string) => void;
    shownTexts?: ReadonlySet<string>;
    /** Only exists for tests. Changes the language of the screen without storing it. */
    showLocale?: (locale: LocaleCode) => Promise<void>;
  }
}
