import { useEffect, useState } from "react";
import { useLatest } from "../../base/use-latest";
import { useOptionalProductTour } from "../../core/inbox/tour/context";
import { onTasksDataChanged } from "../../data/data-events";
import { useReadPace } from "../../data/read-pace";
import { subscribeAccountSessionReset } from "../../data/session-buses";
import { useSyncInvalidation } from "../../data/use-sync-invalidation";
import type { TaskCategoryActions, TaskStoreActions } from "./context";
import type { TaskStoreHost } from "./host";
import { createTaskItemWrites } from "./item-writes";
import { onTaskListChange } from "./list-caches";
import { createTaskPanel } from "./panel-state";
import { createTaskLookup } from "./task-lookup";
import { createTaskReorder } from "./task-reorder";
import { createTaskWrites } from "./task-writes";
import type { createTaskViewState } from "./view-state";

const OPEN_TASK_REST_MS = 1000;

/** The parts of a store that are created once and last as long as the store. */
export function useStoreCore(
  current: ReturnType<TaskStoreHost>,
  view: ReturnType<typeof createTaskViewState>,
  categoryActions: TaskCategoryActions,
) {
  const latest = useLatest(current);
  const tour = useLatest(useOptionalProductTour());
  const [core] = useState(() => {
    const host = () => latest.current;
    const lookup = createTaskLookup(host);
    const { reorderTasks, resumeReorders } = createTaskReorder(host);
    const onGone = (id: string): void => panel.closeIfOpen(id);
    const writes = {
      ...createTaskWrites(host, lookup, onGone),
      ...createTaskItemWrites(host, lookup),
      reorderTasks,
    };
    const panel = createTaskPanel({
      host,
      lookup,
      writes,
      defaultProjectId: view.defaultProjectId,
      reportTourAction: (action) => tour.current?.reportTourAction(action),
    });
    const actions: TaskStoreActions = {
      ...writes,
      ...view.actions,
      ...panel.actions,
      refresh: (options) => host().list.refresh(options),
      getTask: lookup.getTask,
      loadTaskById: lookup.loadTaskById,
      categoryActions,
    };
    return { lookup, panel, actions, resumeReorders };
  });

  useEffect(() => {
    const { lookup, panel } = core;
    const ends = [
      panel.mount(),
      onTaskListChange(lookup.follow),
      subscribeAccountSessionReset(() => {
        panel.reset();
        view.reset();
      }),
    ];
    return () => {
      for (const end of ends) {
        end();
      }
    };
  }, [core, view]);

  const findOpen = () => core.lookup.findConfirmed(core.panel.state.get().selectedId ?? "");
  const renewOpen = useReadPace(() => core.lookup.renew(findOpen()?.id ?? ""));
  useSyncInvalidation((_, change) => renewOpen(change?.origin, OPEN_TASK_REST_MS), onTasksDataChanged, {
    shouldHandle: (change) => findOpen()?.teamId === (change?.teamId ?? null),
  });

  const { list } = current;
  useEffect(() => {
    if (list.isWhole) {
      core.resumeReorders();
    }
  }, [core, list]);

  return core;
}
