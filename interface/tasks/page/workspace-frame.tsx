import type { ComponentType, ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { LOADING_SHOW_DELAY_MS, SKELETON_LOADING_OPTIONS, useSmoothLoading } from "../../base/use-smooth-loading";
import { classNames } from "../../kit/class-names";
import { FormAlert } from "../../kit/fields/form-alert";
import { AsyncContent } from "../../kit/states/async-content";
import { ErrorState } from "../../kit/states/error-state";
import { LoadingOverlay } from "../../kit/states/loading";
import type { TaskView } from "../model/constants";
import { useTasks } from "../store/context";
import { TASKS_VIEW_PAGE_EMPTY_CLASS } from "../views/empty-kind";
import { TasksViewSkeleton } from "../views/skeletons/page-skeleton";
import { TasksBulkActionBar } from "./bulk/bar";
import { useTasksViewDensity } from "./density";
import "./workspace.css";

interface TasksWorkspaceFrameProps {
  view: TaskView;
  /** Null while its code is loading. */
  View: ComponentType<{ now: Date }> | null;
  /** Shown above the view. */
  bar: ReactNode;
  children?: ReactNode;
}

/** The frame for any view of the nearest store's tasks, with the bar for selected tasks, placeholders and errors. */
export function TasksWorkspaceFrame({ view, View, bar, children }: TasksWorkspaceFrameProps) {
  const { t } = useTranslation();
  const { groupBy, calMode, calAnchor, tasks, error, isInitialLoading, isRefreshing, refresh } = useTasks();
  const { densityClass } = useTasksViewDensity();
  // Each write causes a refresh, so only dim the tasks if it takes longer.
  const refreshesLong = useSmoothLoading(isRefreshing && !isInitialLoading, { showDelay: LOADING_SHOW_DELAY_MS });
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
      {bar}
      <TasksBulkActionBar />
      <FormAlert variant="error" message={failure ? null : error} />
      <LoadingOverlay className="tasks-view-region" active={refreshesLong} label={t("Refreshing tasks")}>
        <AsyncContent
          loading={isInitialLoading}
          fallback={skeleton}
          label={t("Loading tasks")}
          {...SKELETON_LOADING_OPTIONS}
        >
          {failure || (View ? <View now={new Date()} /> : skeleton)}
        </AsyncContent>
      </LoadingOverlay>
      {children}
    </div>
  );
}
