import type { RefObject } from "react";
import { useLatest } from "../../base/use-latest";
import { useToast } from "../../kit";
import { useTasks } from "../store/context";
import type { TaskActionContext } from "./task-actions";

/** What actions run with, as it stands when they run. */
export const useTaskActionContext = (): Readonly<RefObject<TaskActionContext>> =>
  useLatest({ store: useTasks(), toast: useToast().toast });
