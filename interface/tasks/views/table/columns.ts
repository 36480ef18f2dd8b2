import { msg } from "@shared/i18n/msg";
import { t } from "../../../base/i18n";
import type { TaskSortKey } from "../../model/sorting";

/** The other columns get narrower when the panel is open, so that titles can still be read. */
const between = (least: number, most: number) => ({ least, most });

/** About how wide a heading is, since a translated one may be longer than the column's least width. */
const widthOf = (heading: string) =>
  [...heading].reduce((width, letter) => width + (letter < "\u0250" ? 7.2 : letter < "\u2e80" ? 8.2 : 13), 0);

const SELECT_WIDTH = "24px";

const TABLE_COLUMNS: readonly { key: TaskSortKey; label: string; width: string | ReturnType<typeof between> }[] = [
  { key: "title", label: msg("Task"), width: "minmax(32%, 1fr)" },
  { key: "priority", label: msg("Priority"), width: between(44, 64) },
  { key: "status", label: msg("Status"), width: between(82, 120) },
  { key: "category", label: msg("Category"), width: between(54, 150) },
  { key: "due", label: msg("Due"), width: between(78, 110) },
  { key: "assignee", label: msg("Owner", { context: "task" }), width: between(40, 56) },
];

export const shownTableColumns = (showAssignee: boolean) =>
  TABLE_COLUMNS.filter(({ key }) => showAssignee || key !== "assignee");

/** The grid template of the head and all rows. */
export function buildTasksTableColumns({ showSelect, showAssignee }: { showSelect: boolean; showAssignee: boolean }) {
  const widths = shownTableColumns(showAssignee).map(({ label, width }) => {
    if (typeof width === "string") {
      return width;
    }
    const least = Math.max(width.least, Math.ceil(widthOf(t(label, { context: "task" }))));
    return `minmax(${least}px, ${Math.max(least, width.most)}px)`;
  });
  return (showSelect ? [SELECT_WIDTH, ...widths] : widths).join(" ");
}
