import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { useEscapeToClose } from "../../kit/layers";
import { useTasks } from "../store/context";
import { TaskDetailPaneSkeleton } from "./pane-skeleton";
import type { TaskDetailPanelProps } from "./panel";
import { usePublishTaskPanel } from "./shown-panel";

const panelCode = lazyModule(() => import("./panel"));

/** The task panel for any page with a task store. Its code is loaded with the first opened task. */
export function TaskDetailPanelHost(props: TaskDetailPanelProps) {
  const { selectedId, selectedTask, isLoadingSelected, showAssignee, closePanel } = useTasks();
  const code = useLazyModule(panelCode, selectedId !== null);
  usePublishTaskPanel();
  const isWaiting = selectedTask ? !code : isLoadingSelected;
  useEscapeToClose(closePanel, isWaiting);
  return (
    <>
      {code && <code.TaskDetailPanel {...props} />}
      {isWaiting && <TaskDetailPaneSkeleton showAssignee={showAssignee} />}
    </>
  );
}
