import { useTranslation } from "../../base/i18n";
import { useLazyModule } from "../../base/lazy-module";
import { LOADING_SHOW_DELAY_MS, SKELETON_LOADING_OPTIONS, useSmoothLoading } from "../../base/use-smooth-loading";
import { classNames, ErrorState, FormAlert, LoadingOverlay } from "../../kit";
import { AsyncContent } from "../../kit/states/async-content";
import { useTasks } from "../store/context";
import { TASKS_VIEW_PAGE_EMPTY_CLASS } from "../views/empty-kind";
import { TASK_VIEW_REGISTRY } from "../views/registry";
import { TasksViewSkeleton } from "../views/skeletons/page-skeleton";
import { TasksBulkActionBar } from "./bulk/bar";
import { useTasksViewDensity } from "./density";
import { TasksActiveFilterChips } from "./filters/active-chips";
import "./workspace.css";

export function TasksPageWorkspace() {
  const { t } = useTranslation();
  const { view, groupBy, calMode, calAnchor, tasks, error, isInitialLoading, isRefreshing, refresh } = useTasks();
  const { densityClass } = useTasksViewDensity();
  // A refresh follows every write: only one that takes its time may dim the tasks.
  const refreshesLong = useSmoothLoading(isRefreshing && !isInitialLoading, { showDelay: LOADING_SHOW_DELAY_MS });
  const View = useLazyModule(TASK_VIEW_REGISTRY[view], true);
  const skeleton = <TasksViewSkeleton {...{ view, calMode, calAnchor }} showGroupHeaders={groupBy !== "none"} />;
  const failure = error && tasks.length === 0 && (
    <ErrorState
      className={TASKS_VIEW_PAGE_EMPTY_CLASS}
      title={t("Couldn't load tasks")}
      message={error}
      onRetry={() => refresh({ force: true })}
    />
  );
  return (
    <div className={classNames("tasks-app", "tasks-app--page-layout", densityClass)} data-view={view}>
      <TasksActiveFilterChips />
      <TasksBulkActionBar />
      <FormAlert variant="error" message={failure ? null : error} />
      <LoadingOverlay className="tasks-view-region" active={refreshesLong} label={t("Refreshing tasks")}>
        <AsyncContent
          loading={isInitialLoading}
          fallback={skeleton}
          label="Loading tasks"
          {...SKELETON_LOADING_OPTIONS}
        >
          {failure || (View ? <View now={new Date()} /> : skeleton)}
        </AsyncContent>
      </LoadingOverlay>
    </div>
  );
}
