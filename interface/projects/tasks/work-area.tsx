import { useLayoutEffect, useMemo, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { classNames } from "../../kit/class-names";
import { TaskDetailPanelHost } from "../../tasks/detail/panel-host";
import { TasksBulkSelectionProvider } from "../../tasks/page/bulk/provider";
import { TasksWorkspaceFrame } from "../../tasks/page/workspace-frame";
import { useTasks } from "../../tasks/store/context";
import { BoardCardExtrasProvider } from "../../tasks/views/board/extras";
import { TASK_VIEW_REGISTRY } from "../../tasks/views/registry";
import { readProjectGroupBy } from "../../tasks/views/timeline/preferences";
import { ProjectDependenciesSection } from "../dependencies/section";
import { useProjectScreen } from "../detail/context";
import { ProjectTaskFilters } from "./filter-bar";
import "../../tasks/page/body.css";

const DONE_PREVIEW = 2;

const VIEW_CODE: typeof TASK_VIEW_REGISTRY = {
  ...TASK_VIEW_REGISTRY,
  timeline: lazyModule(async () => (await import("./timeline-view")).ProjectTimelineView),
};

/** A project's list, board or timeline, with the task panel. */
export function ProjectWorkArea() {
  const { t } = useTranslation();
  const { project, caps, deps, view: projectView, setView } = useProjectScreen();
  const store = useTasks();
  const { setView: setStoreView, setGroupBy, setIncludeCompleted } = store;
  const view = projectView === "board" || projectView === "timeline" ? projectView : "list";
  // Wait until the grouping is set for this view. Otherwise a long list would be drawn twice.
  const [arrangedFor, setArrangedFor] = useState<typeof view | null>(null);
  useLayoutEffect(() => {
    setStoreView(view);
    if (view !== "timeline") {
      setGroupBy(view === "board" ? "status" : readProjectGroupBy(project.id));
      setIncludeCompleted(true);
    }
    setArrangedFor(view);
  }, [view, project.id, setStoreView, setGroupBy, setIncludeCompleted]);

  const View = useLazyModule(VIEW_CODE[view], true);
  const extras = useMemo(
    () => ({
      showBlocked: caps.hasDependencies,
      blockedIds: deps.blocked,
      showSubtaskCount: true,
      donePreview: DONE_PREVIEW,
      onShowMoreDone: () => setView("tasks"),
    }),
    [caps.hasDependencies, deps.blocked, setView],
  );

  return (
    <TasksBulkSelectionProvider>
      <div className={classNames("tasks-split", store.selectedId !== null && "tasks-split--detail")}>
        <BoardCardExtrasProvider value={extras}>
          <TasksWorkspaceFrame
            view={view}
            View={arrangedFor === view ? View : null}
            bar={view !== "timeline" && <ProjectTaskFilters showGroupBy={view === "list"} />}
          >
            {view === "board" && (
              <button type="button" className="sr" onClick={extras.onShowMoreDone}>
                {t("Show completed tasks")}
              </button>
            )}
          </TasksWorkspaceFrame>
        </BoardCardExtrasProvider>
        <TaskDetailPanelHost extraSections={caps.hasDependencies && <ProjectDependenciesSection />} />
      </div>
    </TasksBulkSelectionProvider>
  );
}
