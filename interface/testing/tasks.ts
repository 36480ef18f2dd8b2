import type { Task } from "@shared/productivity/tasks";

/** A valid id that only depends on the number. */
export const testId = (number: number): string => `10000000-0000-4000-8000-${String(number).padStart(12, "0")}`;

export const TASK_OWNER_ID = "20000000-0000-4000-8000-000000000001";

let made = 0;

/** An open personal task without any details, with its own id. */
export const makeTask = (overrides: Partial<Task> = {}): Task => ({
  id: testId(1_000_000 + made++),
  userId: TASK_OWNER_ID,
  teamId: null,
  recurringTaskId: null,
  projectId: null,
  sprintId: null,
  lifeContext: "personal",
  title: "Call the bank",
  description: null,
  status: "todo",
  priority: "medium",
  categoryId: null,
  category: null,
  channelId: null,
  assigneeId: null,
  startDate: null,
  dueDate: null,
  milestone: false,
  reminderMinutesBefore: null,
  estimateHours: null,
  tags: [],
  position: 0,
  subtasks: [],
  comments: [],
  attachments: [],
  driveLinks: [],
  figmaLinks: [],
  githubLinks: [],
  meetingLinks: [],
  slackLinks: [],
  archivedAt: null,
  completedAt: null,
  completedByUserId: null,
  createdAt: "2026-01-01T09:00:00.000Z",
  updatedAt: "2026-01-01T09:00:00.000Z",
  ...overrides,
});

/** Converts a local day and time, such as "2026-01-05" or "2026-01-05 09:30". */
export function localIso(dayAndTime: string): string {
  const [day, time = "00:00"] = dayAndTime.split(" ");
  return new Date(`${day}T${time}`).toISOString();
}
