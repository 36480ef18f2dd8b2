import { msg } from "@shared/i18n/msg";
import { useTranslation } from "../../base/i18n";
import { GUEST_EMPTY_HINT } from "../../core/teams/labels";
import { Button } from "../../kit/button";
import { RdIcon } from "../../kit/rd-icon";
import { EmptyState, IllustratedEmpty } from "../../kit/states/empty-state";
import { useTaskStoreActions, useTasks } from "../store/context";
import { hasActiveTaskFilters, TASKS_VIEW_PAGE_EMPTY_CLASS } from "./empty-kind";

const FIRST_USE_HINTS: Readonly<Record<string, string>> = {
  board: msg("Create a task to see it in columns you can drag across."),
  calendar: msg("Create a task with a due date to see it on the calendar."),
  table: msg("Create your first task to fill this table."),
};

export const resolveTasksFirstUseHint = (view: string): string =>
  FIRST_USE_HINTS[view] ?? msg("Create your first task to get started.");

/** These texts are translated here. */
interface EmptyTexts {
  title?: string;
  hint?: string;
}

export function FilteredEmptyState({
  title = msg("No tasks match your filters"),
  hint = msg("Try adjusting search or filter criteria."),
}: EmptyTexts) {
  const { t } = useTranslation();
  const { clearFilters, setSearch } = useTaskStoreActions();
  const clear = () => {
    clearFilters();
    setSearch("");
  };
  return (
    <EmptyState
      className={TASKS_VIEW_PAGE_EMPTY_CLASS}
      icon="search"
      title={t(title)}
      hint={t(hint)}
      action={<Button onClick={clear}>{t("Clear filters")}</Button>}
    />
  );
}

function FirstUseEmptyState({ title = msg("No tasks yet"), hint = resolveTasksFirstUseHint("list") }: EmptyTexts) {
  const { t } = useTranslation();
  const { scopeMeta, startCreate, error, tasks, composeInShell } = useTasks();
  // A list that couldn't be loaded isn't empty.
  if (error && tasks.length === 0) {
    return null;
  }
  return (
    <IllustratedEmpty
      className={TASKS_VIEW_PAGE_EMPTY_CLASS}
      icon="tasks"
      title={t(title)}
      hint={t(scopeMeta.canCreate ? hint : GUEST_EMPTY_HINT)}
      action={
        scopeMeta.canCreate && (
          <Button
            variant="primary"
            data-tour-target={composeInShell ? "tasks-new-button" : undefined}
            onClick={() => startCreate()}
          >
            <RdIcon name="plus" size="sm" />
            <span>{t("New task")}</span>
          </Button>
        )
      }
    />
  );
}

/** Shown instead of a view. */
export const TasksViewEmptyState = ({ kind, view }: { kind: "first-use" | "filtered"; view: string }) =>
  kind === "filtered" ? <FilteredEmptyState /> : <FirstUseEmptyState hint={resolveTasksFirstUseHint(view)} />;

/** For charts without any task to show. */
export function ChartEmptyState({ hint }: { hint: string }) {
  const store = useTasks();
  return hasActiveTaskFilters(store) ? (
    <FilteredEmptyState />
  ) : (
    <FirstUseEmptyState title={store.tasks.length > 0 ? msg("No tasks to display") : undefined} hint={hint} />
  );
}
