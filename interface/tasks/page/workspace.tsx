import { useEffect } from "react";
import { scheduleAfterStart } from "../../app/after-start";
import { preloadModule, useLazyModule } from "../../base/lazy-module";
import { useTasks } from "../store/context";
import { TASK_VIEW_REGISTRY } from "../views/registry";
import { TasksActiveFilterChips } from "./filters/active-chips";
import { TasksWorkspaceFrame } from "./workspace-frame";

export function TasksPageWorkspace() {
  const { view } = useTasks();
  const View = useLazyModule(TASK_VIEW_REGISTRY[view], true);
  useEffect(() => scheduleAfterStart(() => Object.values(TASK_VIEW_REGISTRY).forEach(preloadModule)), []);
  return <TasksWorkspaceFrame view={view} View={View} bar={<TasksActiveFilterChips />} />;
}
