import type { ReactNode } from "react";
import { provided } from "../../../base/provided";

export interface ShortcutBinding {
  id: string;
  keys: readonly string[];
  label: string;
  group: string;
  run: () => void;
  /** Only listed in the overview. The page handles the key itself. */
  displayOnly?: boolean;
}

interface KeyboardShortcuts {
  bindings: readonly ShortcutBinding[];
  overlayOpen: boolean;
  openOverlay: () => void;
  closeOverlay: () => void;
  toggleOverlay: () => void;
}

export const [KeyboardShortcutsContext, useKeyboardShortcuts] = provided<KeyboardShortcuts>(
  "useKeyboardShortcuts",
  "KeyboardShortcutsProvider",
);

export const KeyboardShortcutsProvider = ({ value, children }: { value: KeyboardShortcuts; children: ReactNode }) => (
  <KeyboardShortcutsContext value={value}>{children}</KeyboardShortcutsContext>
);
