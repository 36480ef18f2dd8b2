import type { RecurringTask } from "@shared/productivity/recurring-tasks";
import { maja } from "./bridge";

export const aRecurringTask = (fields: Partial<RecurringTask> = {}): RecurringTask => ({
  id: "r1",
  userId: maja.id,
  teamId: null,
  lifeContext: "personal",
  title: "Stand-up",
  description: null,
  status: "active",
  frequency: "daily",
  interval: 1,
  dueTime: "09:00",
  nextDueDate: maja.createdAt,
  category: "own",
  priority: "high",
  tags: ["team"],
  reminderMinutesBefore: 15,
  createdAt: maja.createdAt,
  updatedAt: maja.createdAt,
  ...fields,
});
