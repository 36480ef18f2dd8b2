import type { Clone } from "./clone";

/** The channel on which the page asks whether it may capture the screen. */
export const CAPTURE_CHANNEL = "desktop-shell:capture";

/** The channel on which the page asks for permissions that the browser grants by itself. */
export const PERMISSION_CHANNEL = "desktop-shell:permission";

/** The path at which the page asks whether it may open a window. */
export const WINDOW_PATH = "/desktop-shell/window";

/** The channel on which the page asks to be zoomed. */
export const ZOOM_CHANNEL = "desktop-shell:zoom";
export interface Zoom {
  factor: number;
  outer: { width: number; height: number };
  inner: { width: number; height: number };
}

/**
 * Messages from the page to the shell. Each document numbers its requests from the start, so the ids also contain the
 * document.
 */
export type FromPage =
  | { type: "invoke"; id: string; channel: string; args: Clone }
  /** Asks for the path of a selected file. */
  | { type: "locate"; id: string }
  | { type: "send"; channel: string; args: Clone }
  | { type: "key"; input: KeyInput }
  /** The user wants a menu, and the page hasn't opened one. */
  | { type: "menu"; params: MenuParams }
  | WindowMessage
  | { type: "online"; online: boolean }
  | { type: "trouble"; text: string };

/** Changes of the window that the page has noticed. */
export type WindowMessage =
  | { type: "moved"; workArea: { x: number; y: number; width: number; height: number } }
  | { type: "focus"; focused: boolean }
  /** A button at the side of the mouse. */
  | { type: "command"; command: "browser-backward" | "browser-forward" };

export type ToPage =
  | { type: "answer"; id: string; value: Clone }
  | { type: "failure"; id: string; message: string }
  | { type: "push"; channel: string; args: Clone }
  /** Asks for the file that a "locate" message was about. */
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

export interface MenuParams {
  x: number;
  y: number;
  isEditable: boolean;
  editFlags: { canCut: boolean; canCopy: boolean; canPaste: boolean; canSelectAll: boolean };
}

/** The settings that the script in the page receives. */
export interface PageSettings {
  /** The names of the two functions with which the page and the shell send messages. */
  toShell: string;
  fromShell: string;
  platform: string;
  env: Record<string, string | undefined>;
}
