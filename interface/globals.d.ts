/// <reference types="vite/client" />
import type { Bridge } from "@shared/ipc/bridge";

declare module "react" {
  interface CSSProperties {
    [customProperty: `--${string}`]: string | number | undefined;
  }
}

declare global {
  const COMPILED_FOR_PACKAGING: boolean;

  /** The bridge puts each of its objects on the window before any page code runs. */
  interface Window extends Bridge {}
}
