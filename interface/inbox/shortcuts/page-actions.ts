import { msg } from "@shared/i18n/msg";
import { ROUTINES_LIBRARY_HREF } from "@shared/links/personal-items";

export interface PageAction {
  label: string;
  /** The title in the palette, if it differs. */
  paletteTitle?: string;
  path: string;
  keys: readonly string[];
}

/** Actions that open an address. They are available as a shortcut and in the palette. */
export const PAGE_ACTIONS = {
  "new-note": { label: msg("New note"), path: "/home/notes?create=1", keys: ["Shift", "n"] },
  "new-goal": { label: msg("New goal"), path: "/home/goals?create=1", keys: ["Shift", "g"] },
  "new-habit": { label: msg("New habit"), path: "/home/habits?create=1", keys: ["Shift", "h"] },
  "new-project": {
    label: msg("New project"),
    paletteTitle: msg("Create project"),
    path: "/home/projects?create=1",
    keys: ["Shift", "p"],
  },
  "new-routine": { label: msg("New routine"), path: `${ROUTINES_LIBRARY_HREF}&create=1`, keys: ["Shift", "r"] },
  "new-recurring-task": {
    label: msg("New recurring task"),
    path: "/home/recurring-tasks?create=1",
    keys: ["Shift", "q"],
  },
  "open-templates": { label: msg("Open templates"), path: "/home/templates", keys: ["Shift", "t"] },
} satisfies Record<string, PageAction>;

export const NEW_TASK_KEYS = ["c"];
export const SWITCH_WORKSPACE_KEYS = ["Shift", "w"];
