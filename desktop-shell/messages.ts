import type { Clone } from "./clone";

/** The page asks on it whether it may capture a screen. */
export const CAPTURE_CHANNEL = "desktop-shell:capture";

/** The page asks on it to be shown larger or smaller. */
export const ZOOM_CHANNEL = "desktop-shell:zoom";
export interface Zoom {
  factor: number;
  outer: { width: number; height: number };
  inner: { width: number; height: number };
}

/** What the page's half of the shell says. Calls are numbered anew in each document, so their ids name it too. */
export type FromPage =
  | { type: "invoke"; id: string; channel: string; args: Clone }
  /** Where a picked file lies; answered like a call. */
  | { type: "locate"; id: string }
  | { type: "send"; channel: string; args: Clone }
  | { type: "key"; input: KeyInput }
  | WindowMessage
  | { type: "online"; online: boolean }
  | { type: "trouble"; text: string };

/** The page sees what becomes of its window. */
export type WindowMessage =
  | { type: "moved"; workArea: { x: number; y: number; width: number; height: number } }
  | { type: "focus"; focused: boolean };

export type ToPage =
  | { type: "answer"; id: string; value: Clone }
  | { type: "failure"; id: string; message: string }
  | { type: "push"; channel: string; args: Clone }
  /** Asks for the file itself that a "locate" named. */
  | { type: "file"; id: string };

export interface KeyInput {
  type: "keyDown" | "keyUp";
  key: string;
  code: string;
  control: boolean;
  meta: boolean;
  shift: boolean;
  alt: boolean;
  isAutoRepeat: boolean;
}

/** What the page's half finds when it starts. */
export interface PageSettings {
  /** Names of the two functions by which the halves reach each other. */
  toShell: string;
  fromShell: string;
  platform: string;
  env: Record<string, string | undefined>;
}
