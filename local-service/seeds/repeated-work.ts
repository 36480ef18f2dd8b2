/*
 * Fills a service with weekly recurring tasks and with templates for tasks and projects. The rules
 * become records first, each with a due date worked out from its own weekdays. A second pass then
 * walks through the stored recurring tasks and moves due dates that fall on a wrong weekday, and
 * the templates come last. People and the team are looked up by email and name, so they have to be
 * in the service before this runs.
 */
import { DEFAULT_WEEKDAYS } from "@shared/common/weekdays";
import { TASK_CATEGORY_PM_ID } from "@shared/productivity/task-categories";
import { nextDueDateAfter } from "../domains/recurring-schedule";
import { recurringTasks } from "../domains/recurring-tasks";
import { reachCategory } from "../domains/task-categories";
import { templates } from "../domains/templates";
import type { Service } from "../state";
import { inDays } from "./days";
import { findPerson, findTeamNamed, MAJA, PRIYA, SPRING_LAUNCH } from "./people";

/**
 * Weekdays are numbered as `Date.getDay` does it, with Sunday as 0, so [2, 5] means Tuesday and
 * Friday. A rule without `shared` belongs to its owner alone and gets no team.
 */
const RULES = [
  { by: MAJA, title: "Look through the repair queue", daysOfWeek: DEFAULT_WEEKDAYS, dueTime: "08:30" },
  { by: MAJA, shared: true, title: "Update the launch plan", daysOfWeek: [1], dueTime: "09:30" },
  { by: PRIYA, shared: true, title: "Post a picture of the docks", daysOfWeek: [2, 5], dueTime: "12:00" },
];

/**
 * The place of an argument becomes its `order`: "Sheets" gets 0 and "The key" gets 4. Moving an
 * argument changes the stored order.
 */
const inOrder = (...texts: string[]) => texts.map((text, order) => ({ text, order }));
const projectTasks = (titles: string[], category?: string) =>
  titles.map((taskTitle, order) => ({ taskTitle, order, priority: "medium", category }));

const OWN_TEMPLATES = [
  {
    kind: "task",
    title: "Pack for the cabin",
    description: "So that nothing is left in the hall.",
    payload: {
      taskTitle: "Pack for the cabin",
      priority: "medium",
      tags: ["cabin"],
      subtasks: inOrder("Sheets", "Rain clothes", "Matches", "Board games", "The key"),
      defaultDueOffsetDays: 3,
    },
  },
  {
    kind: "project",
    title: "Balcony season",
    payload: {
      projectTitle: "Balcony season",
      projectDescription: "From seeds in March to tomatoes in August.",
      projectColor: "#16a34a",
      taskTemplates: projectTasks(["Order the seeds", "Clean the pots", "Plant out"]),
      routineTemplates: [
        { routineTitle: "Balcony round", timeOfDay: "07:30", steps: inOrder("Water", "Pick what is ripe") },
      ],
    },
  },
];

/** Returns the first of these weekdays after today. */
function nextWeekday(daysOfWeek: number[], dueTime: string): string {
  // Today at `dueTime` is the starting point from which the next date is searched, and an interval
  // of 1 stands for every week.
  const schedule = { frequency: "weekly", interval: 1, daysOfWeek, nextDueDate: inDays(0, dueTime) } as const;
  return nextDueDateAfter(schedule, new Date());
}

export function seedRepeatedWork(service: Service): void {
  const team = findTeamNamed(service, SPRING_LAUNCH).id;
  const business = { lifeContext: "business" } as const;
  // Goes only into records of the team. For a rule without `shared`, spreading `shared && sharing`
  // adds nothing.
  const sharing = { visibility: "public", sharedWithUserIds: [], memberAccess: "view", editorUserIds: [] };
  const categoryOf = (email: string) =>
    reachCategory(
      { service, user: findPerson(service, email), team: null, id: "", path: {} },
      TASK_CATEGORY_PM_ID,
      "business",
    ).id;

  // `by` and `shared` are taken out here so that spreading `rule` doesn't carry them into the
  // record.
  for (const { by, shared, ...rule } of RULES) {
    recurringTasks.insert(
      service,
      { owner: findPerson(service, by).id, team: shared ? team : null },
      {
        ...rule,
        ...business,
        ...(shared && sharing),
        status: "active",
        frequency: "weekly",
        interval: 1,
        priority: "medium",
        category: categoryOf(by),
        nextDueDate: nextWeekday(rule.daysOfWeek, rule.dueTime),
      },
    );
  }
  // Also corrects the dates from an earlier seed, which ignored the weekdays.
  for (const row of recurringTasks.all(service)) {
    const { daysOfWeek = [], dueTime, nextDueDate } = row.record;
    // A row without weekdays keeps its date. For [2, 5], a date on a Wednesday gives 3, which
    // isn't in the list, so the row gets a new date; a date on a Friday gives 5 and stays.
    // `getDay` uses the local time zone of the process.
    if (daysOfWeek.length > 0 && !daysOfWeek.includes(new Date(nextDueDate).getDay())) {
      recurringTasks.change(service, row, { nextDueDate: nextWeekday(daysOfWeek, dueTime) });
    }
  }

  // These two get the positions 3 and 4, in the order of the list.
  OWN_TEMPLATES.forEach((template, index) => {
    const place = { owner: findPerson(service, MAJA).id, team: null };
    templates.insert(service, place, { ...template, lifeContext: "personal", position: 3 + index });
  });
  templates.insert(
    service,
    { owner: findPerson(service, PRIYA).id, team },
    {
      ...business,
      ...sharing,
      scope: "team",
      position: 1,
      kind: "project",
      title: "Pop-up stand",
      description: "A day with the bikes at a market or a fair.",
      payload: {
        projectTitle: "Pop-up stand",
        projectColor: "#7c3aed",
        taskTemplates: projectTasks(["Ask for a pitch", "Print the signs", "Load the cargo bike"], categoryOf(PRIYA)),
        routineTemplates: [],
      },
    },
  );
}
