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
    /** Put there by the tests, never by a packaged client: hears each text that is asked for, and what it reads. */
    noteText?: (text: string, translated: string) => void;
    shownTexts?: ReadonlySet<string>;
    /** For the tests, missing in a packaged client. Changes only what is on screen. */
    showLocale?: (locale: LocaleCode) => Promise<void>;
  }
}
