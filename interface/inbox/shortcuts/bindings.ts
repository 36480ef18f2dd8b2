import type { LifeContext } from "@shared/common/life-context";
import { msg } from "@shared/i18n/msg";
import { t } from "../../base/i18n";
import { getPlatformModifierKey } from "../../base/platform-keys";
import type { ShortcutBinding } from "../../core/inbox/shortcuts/context";
import { otherLifeContext, switchLifeContextActionTitle } from "../../data/life-context";
import { TASK_LIST_SHORTCUT_BINDINGS } from "../../tasks/page/list-shortcut-bindings";
import { NAV_TARGETS } from "./nav-targets";
import { NEW_TASK_KEYS, PAGE_ACTIONS, SWITCH_WORKSPACE_KEYS } from "./page-actions";

interface ShortcutDeps {
  navigate: (path: string) => void;
  startCreate: () => void;
  context: LifeContext;
  setContext: (next: LifeContext) => void;
  personalScope: boolean;
}

/** Shortcuts that work in the whole window. */
export function buildActiveShortcutBindings(deps: ShortcutDeps): ShortcutBinding[] {
  const { navigate, startCreate, context, setContext, personalScope } = deps;
  const switchWorkspace = {
    id: "switch-workspace",
    keys: SWITCH_WORKSPACE_KEYS,
    label: switchLifeContextActionTitle(context),
    group: "General",
    run: () => setContext(otherLifeContext(context)),
  };
  return [
    {
      id: "new-task",
      keys: NEW_TASK_KEYS,
      label: t("New task"),
      group: "Create",
      run: startCreate,
    },
    ...Object.entries(PAGE_ACTIONS).map(([id, { keys, label, path }]) => ({
      id,
      keys,
      label: t(label),
      group: id.startsWith("new-") ? "Create" : "Go to",
      run: () => navigate(path),
    })),
    ...(personalScope ? [switchWorkspace] : []),
    ...NAV_TARGETS.flatMap(({ id, title, path, gKeys }) =>
      gKeys ? { id: `go-${id}`, keys: gKeys, label: t(title), group: "Go to", run: () => navigate(path) } : [],
    ),
  ];
}

const listed = (group: string, rows: readonly (readonly [id: string, label: string, ...keys: string[]])[]) =>
  rows.map(([id, label, ...keys]): ShortcutBinding => ({ id, label, keys, group, displayOnly: true, run() {} }));

const PROJECT_SHORTCUT_BINDINGS = listed("Projects", [
  ["project-overview", msg("Overview"), "1"],
  ["project-tasks", msg("Tasks"), "2"],
  ["project-board", msg("Board"), "3"],
  ["project-timeline", msg("Timeline"), "4"],
  ["project-updates", msg("Updates"), "5"],
  ["project-add", msg("Add task"), "c"],
  ["project-toggle", msg("Toggle complete"), "x"],
]);

const TASK_DETAIL_SHORTCUT_BINDINGS = listed("Task detail", [
  ["task-toggle-done", msg("Mark done / reopen"), "d"],
  ["task-duplicate", msg("Duplicate task"), "shift", "d"],
  ["task-delete", msg("Delete task"), "delete"],
]);

/** Left out, because "Open templates" leads to the same page. */
const OVERLAY_HIDDEN_BINDING_IDS = ["go-templates"];

interface Place {
  pathname: string;
  search: string;
  isTaskOpen: boolean;
}

const isProjectDetailLocation = ({ pathname, search }: Place) =>
  pathname.startsWith("/home/projects/") || new URLSearchParams(search).has("project");

/**
 * All shortcuts for the current page, each key once. Those that aren't active in the whole window are handled by their
 * pages.
 */
export function buildOverlayShortcutBindings(active: readonly ShortcutBinding[], place: Place): ShortcutBinding[] {
  const others = [
    ...listed("General", [
      ["palette-mod-k", msg("Command palette"), getPlatformModifierKey(), "K"],
      ["shortcuts-sheet", msg("Keyboard shortcuts"), "?"],
    ]),
    ...(isProjectDetailLocation(place) ? PROJECT_SHORTCUT_BINDINGS : []),
    ...(place.pathname.startsWith("/home/tasks") && !place.isTaskOpen ? TASK_LIST_SHORTCUT_BINDINGS : []),
    ...(place.isTaskOpen ? TASK_DETAIL_SHORTCUT_BINDINGS : []),
  ];
  const rows = [
    ...active.filter(({ id }) => !OVERLAY_HIDDEN_BINDING_IDS.includes(id)),
    ...others.map((row) => ({ ...row, label: t(row.label) })),
  ];
  const keyLists = rows.map(({ keys }) => keys.join(" "));
  return rows.filter(({ keys }, index) => keyLists.indexOf(keys.join(" ")) === index);
}
