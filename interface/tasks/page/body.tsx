import { memo, type ReactNode } from "react";
import { classNames } from "../../kit/class-names";
import { CategoriesManagerHost } from "../categories/manager-host";
import { TaskDetailPanelHost } from "../detail/panel-host";
import { StoreTaskForm } from "../form/store-task-form";
import { useTasks } from "../store/context";
import { useTasksCategoriesFromUrl, useTasksCreateFromUrl } from "./address";
import { TasksBulkSelectionProvider } from "./bulk/provider";
import { TasksPageWorkspace } from "./workspace";
import "./body.css";

/** The part of a tasks page below its header. The calendar passes its own `workspace`. */
export const TasksPageBody = memo(function TasksPageBody({
  workspace = <TasksPageWorkspace />,
}: {
  workspace?: ReactNode;
}) {
  const { selectedId, composeInShell } = useTasks();
  return (
    <TasksBulkSelectionProvider>
      <AddressRequests />
      {!composeInShell && <StoreTaskForm managesCategories />}
      <div className={classNames("tasks-split", selectedId !== null && "tasks-split--detail")}>
        {workspace}
        <TaskDetailPanelHost managesCategories />
      </div>
      <CategoriesManagerHost />
    </TasksBulkSelectionProvider>
  );
});

/** A component of its own, so that a new address doesn't redraw the tasks. */
function AddressRequests() {
  const { openDraftWithDueDate, startCreate, setCategoriesOpen } = useTasks();
  useTasksCreateFromUrl(openDraftWithDueDate, startCreate);
  useTasksCategoriesFromUrl(setCategoriesOpen);
  return null;
}
