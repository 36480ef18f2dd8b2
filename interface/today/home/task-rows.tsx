import type { Task } from "@shared/productivity/tasks";
import { type MouseEvent, memo, useMemo } from "react";
import { useTranslation } from "../../base/i18n";
import { useLatest } from "../../base/use-latest";
import { WindowedList } from "../../kit/rows/windowed-list";
import { getItemId } from "../../personal/library/items";
import { toggleDoneAction } from "../../tasks/actions/task-actions";
import { useTaskContextMenu } from "../../tasks/actions/task-menu";
import { useTaskActionContext } from "../../tasks/actions/use-task-action-context";
import { toTaskDisplay } from "../../tasks/model/display";
import { useOpenTaskPanel } from "../../tasks/page/panel-url";
import { useTasks } from "../../tasks/store/context";
import { TaskRow } from "../../tasks/views/row/task-row";
import { useDay } from "./day/providers";

export type TodayTaskRows = ReturnType<typeof useTodayTaskRows>["rows"];

/**
 * Use it once per page, and render `menu` with `TaskContextMenuOverlays`. `rows` never changes, so that only changed
 * rows are drawn again.
 */
export function useTodayTaskRows() {
  const { categories } = useTasks();
  const { now } = useDay();
  const { language } = useTranslation();
  const menu = useTaskContextMenu();
  const latestMenu = useLatest(menu);
  const context = useTaskActionContext();
  const openPanel = useOpenTaskPanel();
  const rows = useMemo(
    () => ({
      language,
      propsOf: (task: Task) => ({
        model: toTaskDisplay(task, [], now, categories),
        onOpen: () => openPanel(task.id),
        onToggle: () => void toggleDoneAction.run(task, context.current),
        onContextMenu: (event: MouseEvent<HTMLElement>) => latestMenu.current.openTaskContextMenu(task, event),
        onOverflowMenu: (event: MouseEvent<HTMLElement>) => latestMenu.current.openTaskOverflowMenu(task, event),
      }),
    }),
    [language, now, categories, openPanel, context, latestMenu],
  );
  return { rows, menu };
}

export function TodayTaskList({ tasks, rows }: { tasks: readonly Task[]; rows: TodayTaskRows }) {
  const { selectedId } = useTasks();
  return (
    <WindowedList
      items={tasks}
      getId={getItemId}
      keptId={selectedId}
      renderItem={(task) => <Row task={task} rows={rows} selected={task.id === selectedId} />}
    />
  );
}

const Row = memo(function Row({ task, rows, selected }: { task: Task; rows: TodayTaskRows; selected: boolean }) {
  return <TaskRow {...rows.propsOf(task)} selected={selected} />;
});
