import { t } from "../../../base/i18n";
import type { ContextMenuItem } from "../../../kit/menus/context-menu-items";
import { BULK_DUE_PRESETS, BULK_PRIORITY_OPTIONS, bulkDuePresetDay } from "../../actions/bulk-patches";
import type { TasksBulkSelection } from "./context";

const SEPARATOR: ContextMenuItem = { id: "sep", separator: true };

export const dueMenuItems = (bulk: TasksBulkSelection, onPickDate: () => void): ContextMenuItem[] => [
  ...BULK_DUE_PRESETS.map(({ id, label }) => ({
    id,
    label: t(label),
    onSelect: () => void bulk.handleBulkDue(bulkDuePresetDay(id, new Date()), label.toLowerCase()),
  })),
  SEPARATOR,
  { id: "pick", label: t("Pick date…"), onSelect: onPickDate },
];

export const priorityMenuItems = (bulk: TasksBulkSelection): ContextMenuItem[] =>
  BULK_PRIORITY_OPTIONS.map(({ value, label }) => ({
    id: value,
    label: t(label),
    onSelect: () => void bulk.handleBulkPriority(value),
  }));

/** The menu removes the separator if there is nothing above it. */
export const categoryMenuItems = (
  bulk: TasksBulkSelection,
  categories: readonly { id: string; name: string }[],
): ContextMenuItem[] => [
  ...categories.map(({ id, name }) => ({ id, label: name, onSelect: () => void bulk.handleBulkCategory(id) })),
  SEPARATOR,
  { id: "none", label: t("No category"), onSelect: () => void bulk.handleBulkCategory(null) },
];
