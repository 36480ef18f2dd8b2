import { MINUTE_MS } from "@shared/common/durations";
import type { Task } from "@shared/productivity/tasks";
import { type MouseEvent, useMemo } from "react";
import { useAddressWriter } from "../../base/address-writer";
import { useTranslation } from "../../base/i18n";
import { useLatest } from "../../base/use-latest";
import { useTick } from "../../base/use-tick";
import type { BulkSelectionProps } from "../../kit/rows/selection";
import { useKeepPlaceAmongTasks } from "../actions/key-presses";
import { useTaskContextMenu } from "../actions/task-menu";
import { toTaskDisplay } from "../model/display";
import { useTasksBulkSelectionContext } from "../page/bulk/context";
import { useTasks } from "../store/context";
import { isTeamScope } from "../store/scope";
import { buildTeamChannelSearchParams } from "./row/channel";

export type TaskSurface = ReturnType<typeof useTaskSurface>["surface"];

/**
 * What the list, the board and the table share. `surface` is the same for every row or card and keeps its identity through
 * changes of the tasks, the selection and the filters: only a row whose own task or marks change is drawn again.
 */
export function useTaskSurface(pageNow: Date, onToggle: (task: Task) => void) {
  const store = useTasks();
  const { assigneeOptions, categories, taskDisplayContext, teamChannels, scopeMeta, openTask } = store;
  const { selection } = useTasksBulkSelectionContext();
  const menu = useTaskContextMenu();
  // With a task open, the keys are then that task's.
  useKeepPlaceAmongTasks(store.selectedTask === null);
  const latest = useLatest({ selection, menu, onToggle, writeAddress: useAddressWriter() });
  const minute = useCurrentMinute(pageNow);
  const now = useMemo(() => new Date(minute * MINUTE_MS), [minute]);
  const isTeam = isTeamScope(scopeMeta.scope);
  // Heard here once, for all rows and cards.
  const { language } = useTranslation();

  const surface = useMemo(
    () => ({
      isTeam,
      language,
      propsOf: (task: Task) => ({
        model: toTaskDisplay(task, assigneeOptions, now, categories, taskDisplayContext),
        onOpen: () => openTask(task.id),
        onContextMenu: (event: MouseEvent<HTMLElement>) => latest.current.menu.openTaskContextMenu(task, event),
        onBulkCheckboxToggle: () => latest.current.selection.handleCheckboxToggle(task.id),
        onBulkPointerSelect: (event: Parameters<BulkSelectionProps["onBulkPointerSelect"]>[0]) =>
          latest.current.selection.handlePointerSelect(task.id, event),
      }),
      teamPropsOf: (task: Task) => ({
        task,
        channels: teamChannels,
        onOpenChannel: (channelId: string) =>
          latest.current.writeAddress(({ params }) => buildTeamChannelSearchParams(params, channelId), {
            push: { state: null },
          }),
      }),
      toggle: (task: Task) => latest.current.onToggle(task),
      openOverflowMenu: (task: Task, event: MouseEvent<HTMLElement>) =>
        latest.current.menu.openTaskOverflowMenu(task, event),
    }),
    [isTeam, language, assigneeOptions, now, categories, taskDisplayContext, teamChannels, openTask, latest],
  );
  // Without assignees there is nothing to group by them.
  const groupBy = store.groupBy === "assignee" && !store.showAssignee ? "status" : store.groupBy;
  return { surface, menu, selection, now, groupBy };
}

/** The page is drawn anew only when something happens, and may stand open overnight. */
function useCurrentMinute(pageNow: Date): number {
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is the moment at which that time was given
  const givenAt = useMemo(() => Date.now(), [pageNow]);
  useTick(MINUTE_MS);
  return Math.floor((pageNow.getTime() + Date.now() - givenAt) / MINUTE_MS);
}
