import type { TaskPriority } from "@shared/productivity/tasks";
import { createContext, use } from "react";
import type { ListSelection } from "../../../kit";

export interface TasksBulkSelection {
  selection: ListSelection;
  /** A patch is under way. It blocks nothing. */
  busy: boolean;
  handleBulkComplete: () => Promise<void>;
  handleBulkArchive: () => Promise<void>;
  /** The label ends the toast: "moved to tomorrow". */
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
