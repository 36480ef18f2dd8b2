import type { TaskPriority } from "@shared/productivity/tasks";
import { createContext, use } from "react";
import type { ListSelection } from "../../../kit/rows/selection";

export interface TasksBulkSelection {
  selection: ListSelection;
  handleBulkComplete: () => Promise<void>;
  handleBulkArchive: () => Promise<void>;
  /** `label` is the end of the toast, such as "moved to tomorrow". */
  handleBulkDue: (day: Date, label: string) => Promise<void>;
  handleBulkPriority: (priority: TaskPriority) => Promise<void>;
  handleBulkCategory: (categoryId: string | null) => Promise<void>;
  handleBulkDelete: () => void;
}

export const TasksBulkSelectionContext = createContext<TasksBulkSelection | null>(null);

export function useTasksBulkSelectionContext(): TasksBulkSelection {
  const value = use(TasksBulkSelectionContext);
  if (!value) {
    throw new Error("useTasksBulkSelectionContext requires TasksBulkSelectionProvider");
  }
  return value;
}
