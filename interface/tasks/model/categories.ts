import { msg } from "@shared/i18n/msg";
import { BUILT_IN_TASK_CATEGORIES, DEFAULT_CATEGORY_NAME } from "@shared/productivity/task-categories";
import { LEGACY_CATEGORY_NAMES } from "@shared/productivity/task-labels";
import type { Task } from "@shared/productivity/tasks";
import { NEUTRAL_TASK_COLOR } from "./constants";

export type TaskCategoryDisplay = NonNullable<Task["category"]>;
type Categories = readonly TaskCategoryDisplay[];
type Categorized = Pick<Task, "categoryId" | "category">;

/** Used until the service's list is loaded. */
export const TASK_CATEGORIES: Categories = BUILT_IN_TASK_CATEGORIES;

/** The category name of tasks without a category. Rows don't show it. */
export const HIDDEN_CATEGORY_LABEL = "Uncategorized";

export const resolveTaskCategoryId = (task: Categorized): string | null => task.categoryId ?? task.category?.id ?? null;

export function resolveTaskCategoryDisplay(task: Categorized, categories: Categories = []): TaskCategoryDisplay {
  const isOwn = (category: TaskCategoryDisplay) => category.id === task.categoryId;
  return (
    task.category ??
    categories.find(isOwn) ??
    TASK_CATEGORIES.find(isOwn) ?? { id: task.categoryId ?? "", name: HIDDEN_CATEGORY_LABEL, color: NEUTRAL_TASK_COLOR }
  );
}

export const NO_TASK_CATEGORY_VALUE = "";
export const NO_TASK_CATEGORY_LABEL = msg("No category");
export const CREATE_TASK_CATEGORY_VALUE = "__create_task_category__";
export const CREATE_TASK_CATEGORY_LABEL = msg("New category…");

interface TaskCategorySelectOption {
  value: string;
  label: string;
  color?: string;
}

export const buildTaskCategorySelectOptions = (
  categories: Categories,
  { includeCreateAction = false } = {},
): TaskCategorySelectOption[] => [
  { value: NO_TASK_CATEGORY_VALUE, label: NO_TASK_CATEGORY_LABEL },
  ...categories.map(({ id, name, color }) => ({ value: id, label: name, ...(color && { color }) })),
  ...(includeCreateAction ? [{ value: CREATE_TASK_CATEGORY_VALUE, label: CREATE_TASK_CATEGORY_LABEL }] : []),
];

export function resolveTaskCategorySelectChange(
  value: string,
  onSelect: (value: string) => void,
  onCreateCategory?: () => void,
): void {
  if (value === CREATE_TASK_CATEGORY_VALUE) {
    onCreateCategory?.();
  } else {
    onSelect(value);
  }
}

const isSynced = (category: TaskCategoryDisplay) => !LEGACY_CATEGORY_NAMES.has(category.id);

export const areTaskCategoriesSynced = (categories: Categories): boolean =>
  categories.length > 0 && categories.every(isSynced);

/** The id of the selected category, or of the default one, because recurring tasks need a category. */
export function resolveTaskCategoryUuid(value: string | undefined, categories: Categories): string {
  const chosen = value?.trim() ?? "";
  const legacyName = LEGACY_CATEGORY_NAMES.get(chosen);
  if (chosen && !legacyName) {
    return chosen;
  }
  const synced = categories.filter(isSynced);
  const named = (name: string | undefined) => synced.find((category) => category.name === name);
  const category = named(legacyName) ?? named(DEFAULT_CATEGORY_NAME) ?? synced[0];
  if (!category) {
    throw new Error("No task categories available for this life context.");
  }
  return category.id;
}
