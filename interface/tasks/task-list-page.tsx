import type { Task } from "@shared/productivity/tasks";
import { resolveErrorMessage } from "../app/error-messages";
import { useTranslation } from "../app/i18n";
import { onTasksDataChanged } from "../data/data-events";
import { useLifeContext } from "../data/life-context";
import { useStaleResource } from "../data/use-stale-resource";
import { EmptyState, ErrorState, PageHeader, PageShell } from "../kit";
import { fetchPersonalTasks, personalTaskListCache } from "./store/list-caches";
import { TaskList } from "./task-list";
import { TaskListSkeleton } from "./task-list-skeleton";

const NO_TASKS: readonly Task[] = [];

export default function TasksPage() {
  const { t } = useTranslation();
  const { context } = useLifeContext();
  const {
    data: tasks,
    hasLoaded,
    error,
    isUnavailable,
    refresh,
  } = useStaleResource({
    cache: personalTaskListCache,
    key: context,
    initial: NO_TASKS,
    fetcher: () => fetchPersonalTasks(context),
    resolveError: (failure) => resolveErrorMessage(failure, "Check your connection, then try again."),
    invalidateOn: onTasksDataChanged,
    shouldHandle: (change) => !change?.teamId && (change?.lifeContext ?? context) === context,
  });

  return (
    <PageShell tier="full" header={<PageHeader title={t("Tasks")} meta={tasks.length > 0 && tasks.length} />}>
      {isUnavailable && error ? (
        <ErrorState title={t("Couldn't load your tasks.")} message={error} onRetry={refresh} />
      ) : !hasLoaded ? (
        <TaskListSkeleton />
      ) : tasks.length === 0 ? (
        <EmptyState title={t("No tasks yet")} hint={t("Tasks of this workspace appear here.")} />
      ) : (
        <TaskList tasks={tasks} />
      )}
    </PageShell>
  );
}
