import type { TaskPriority } from "@shared/productivity/tasks";
import { classNames } from "../../kit/class-names";
import { HIDDEN_CATEGORY_LABEL } from "./categories";
import type { DueLabel } from "./due-label";

export type TaskDueTone = DueLabel["tone"] | "soon";
type TaskPriorityFlag = "p1" | "p2";

const PRIORITY_FLAGS: Partial<Record<TaskPriority, TaskPriorityFlag>> = { urgent: "p1", high: "p2" };

export const resolveListPriorityFlag = (priority: TaskPriority): TaskPriorityFlag | null =>
  PRIORITY_FLAGS[priority] ?? null;

export const shouldShowListCategoryChip = (categoryName: string): boolean =>
  categoryName.trim() !== "" && categoryName !== HIDDEN_CATEGORY_LABEL;

export const shouldShowTaskRowListMetaRow = (meta: {
  visibilityBadge: string | null;
  showPriorityChip: boolean;
  showCategoryChip: boolean;
  dueDisplay: string | null;
}): boolean => Boolean(meta.visibilityBadge || meta.showPriorityChip || meta.showCategoryChip || meta.dueDisplay);

export const buildTaskRowStyle = (model: { statusColor: string }) => ({
  rowStyle: { "--status-color": model.statusColor },
});

/** `selected` means that the task is open in the panel. */
export const buildTaskRowListClassName = (
  done: boolean,
  selected: boolean,
  bulkSelected: boolean,
  celebrating = false,
): string =>
  classNames(
    "tm-row tm-row--list",
    done && "tm-row--done",
    selected && "tm-row--selected",
    bulkSelected && "tm-row--bulk-selected",
    celebrating && "tm-row--completing",
  );

export const buildTaskRowListCheckClassName = (done: boolean): string =>
  classNames("tm-row__check tm-row__check--box", done && "tm-row__check--box-done");

export const buildTaskRowCircleCheckClassName = (done: boolean, flag: TaskPriorityFlag | null): string =>
  classNames("rd-check tm-row__check tm-row__check--rd", done ? "is-done" : flag && `rd-check--${flag}`);

export const buildTaskDueToneClassName = (baseClass: string, toneClassPrefix: string, dueTone: TaskDueTone): string =>
  classNames(baseClass, dueTone !== "default" && `${toneClassPrefix}--${dueTone}`);

export const buildTaskRowDueClassName = (dueTone: TaskDueTone): string =>
  buildTaskDueToneClassName("tm-row__due", "tm-row__due", dueTone);

export const buildTaskTitleClassName = (baseClass: string, done: boolean): string =>
  classNames(baseClass, done && "is-done");
