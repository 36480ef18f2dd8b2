import { msg } from "@shared/i18n/msg";
import type { TaskSortKey } from "../../model/sorting";

/** The other columns get narrower when the panel is open, so that titles can still be read. */
const between = (least: number, most: number) => `minmax(${least}px, ${most}px)`;

const SELECT_WIDTH = "24px";

const TABLE_COLUMNS: readonly { key: TaskSortKey; label: string; width: string }[] = [
  { key: "title", label: msg("Task"), width: "minmax(32%, 1fr)" },
  { key: "priority", label: msg("Priority"), width: between(44, 64) },
  { key: "status", label: msg("Status"), width: between(82, 120) },
  { key: "category", label: msg("Category"), width: between(54, 150) },
  { key: "due", label: msg("Due"), width: between(78, 110) },
  { key: "assignee", label: msg("Owner"), width: between(40, 56) },
];

export const shownTableColumns = (showAssignee: boolean) =>
  TABLE_COLUMNS.filter(({ key }) => showAssignee || key !== "assignee");

/** The grid template of the head and all rows. */
export function buildTasksTableColumns({ showSelect, showAssignee }: { showSelect: boolean; showAssignee: boolean }) {
  const widths = shownTableColumns(showAssignee).map(({ width }) => width);
  return (showSelect ? [SELECT_WIDTH, ...widths] : widths).join(" ");
}
