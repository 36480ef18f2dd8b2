/*
 * Gives one person an archive with several kinds of records. The records share their dates through
 * archivedDaysAgo, which sets how long ago each was archived.
 */
import { goals } from "../domains/goals";
import { habits } from "../domains/habits";
import { projects } from "../domains/project-records";
import { routines } from "../domains/routines";
import { tasks } from "../domains/task-records";
import type { Service } from "../state";
import { inDays, pastDay } from "./days";
import { findPerson, MAJA } from "./people";

/** The client counts the days in the archive as periods of 24 hours, so this does the same. */
function archivedDaysAgo(days: number) {
  // The extra hour puts the time safely past the last full period. With 1 day it is 25 hours ago,
  // which counts as one day now and for the next 23 hours.
  const archivedAt = new Date(Date.now() - (days * 24 + 1) * 3_600_000).toISOString();
  // Creation lies 20 days before archiving, so the dates stay in order: 31 days in the archive
  // means created 51 days ago.
  return { position: 0, createdAt: pastDay(-days - 20, "09:00"), updatedAt: archivedAt, archivedAt };
}

/** The tasks were archived at different times: some recently, one is in its last week, and one is past its time. */
const TASKS = [
  { title: "Compare electricity contracts", lifeContext: "personal", dueDate: inDays(0), days: 1 },
  { title: "Sell the old roof rack", lifeContext: "personal", days: 23 },
  { title: "Ask about the allotment", lifeContext: "personal", days: 31 },
  { title: "Print the autumn flyers", lifeContext: "business", days: 1 },
];

export function seedArchive(service: Service): void {
  const own = { owner: findPerson(service, MAJA).id, team: null };
  for (const { days, ...task } of TASKS) {
    // Tasks keep an ordinary status, and only archivedAt marks them as archived. Projects and
    // goals also have the status "archived", and habits and routines a flag.
    tasks.insert(service, own, { ...task, status: "todo", priority: "medium", ...archivedDaysAgo(days) });
  }
  projects.insert(service, own, {
    title: "Repaint the hallway",
    lifeContext: "personal",
    color: "#d97706",
    status: "archived",
    ...archivedDaysAgo(5),
  });
  goals.insert(service, own, {
    title: "Learn to sail",
    color: "#0891b2",
    status: "archived",
    progressPercent: 10,
    milestones: [],
    ...archivedDaysAgo(9),
  });
  habits.insert(service, own, {
    title: "No coffee after two",
    color: "#7c3aed",
    frequency: "daily",
    targetCount: 1,
    archived: true,
    ...archivedDaysAgo(14),
  });
  routines.insert(service, own, {
    title: "Sunday meal prep",
    timeOfDay: "16:00",
    daysOfWeek: [0],
    steps: [],
    archived: true,
    ...archivedDaysAgo(31),
  });
}
