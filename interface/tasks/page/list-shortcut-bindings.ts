import { msg } from "@shared/i18n/msg";
import type { ShortcutBinding } from "../../core/inbox/shortcuts/context";

/** Only for the list of shortcuts. The tasks' list handles these keys itself. */
export const TASK_LIST_SHORTCUT_BINDINGS: readonly ShortcutBinding[] = [
  { id: "task-list-next", keys: ["j"], label: msg("Next task") },
  { id: "task-list-prev", keys: ["k"], label: msg("Previous task") },
  { id: "task-list-open", keys: ["enter"], label: msg("Open task") },
  { id: "task-list-select", keys: ["x"], label: msg("Select task") },
  { id: "task-list-done", keys: ["d"], label: msg("Mark done") },
  { id: "task-list-delete", keys: ["delete"], label: msg("Delete task (undo in toast)") },
].map((binding) => ({ ...binding, group: msg("Tasks"), displayOnly: true, run() {} }));
