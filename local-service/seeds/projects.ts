/*
 * Creates Maja's projects, the team project "Opening weekend" with two published reports, and the
 * rules for recurring tasks. Both exported functions connect their records to existing tasks by
 * title: the project or rule is inserted first, then its id is written into the matching tasks.
 * Accounts, the team, categories and tasks therefore come before these calls. A title without a
 * matching task is passed over silently.
 */
import { projects, statusReports } from "../domains/project-records";
import { recurringTasks } from "../domains/recurring-tasks";
import { categories, tasks } from "../domains/task-records";
import type { Service } from "../state";
import { inDays, pastDay } from "./days";
import { findPerson, findTeamNamed, MAJA, PRIYA, SPRING_LAUNCH } from "./people";

/**
 * Fields given here override the defaults in addProject, so "New website" is completed while the
 * others are active. The titles under tasks have to match stored tasks exactly.
 */
const PROJECTS = [
  {
    title: "Week at the cabin",
    lifeContext: "personal",
    color: "#0891b2",
    tasks: ["Send the deposit for the cabin", "Plan the week at the cabin", "Book the train to Gothenburg"],
  },
  {
    title: "Cargo bike rental",
    description: "Six cargo bikes for families, by the hour or by the day.",
    lifeContext: "business",
    color: "#d97706",
    health: "on_track",
    tasks: [
      "Photograph the new cargo bikes",
      "Repaint the cargo bike frames",
      "Check the insurance renewal terms before the rental season opens",
      "Choose the new booking provider",
    ],
  },
  { title: "New website", lifeContext: "business", color: "#7c3aed", status: "completed", tasks: [] },
  // Enough projects for the project picker to offer a search.
  ...[
    ["Annual accounts", "#64748b"],
    ["Apprentice programme", "#16a34a"],
    ["E-bike service plan", "#2563eb"],
    ["School safety days", "#e11d48"],
    ["Second-hand corner", "#0d9488"],
    ["Winter storage", "#0891b2"],
    ["Workshop refit", "#ea580c"],
  ].map(([title = "", color = ""]) => ({ title, lifeContext: "business", color, tasks: [] })),
];

/**
 * Kept apart from PROJECTS because it belongs to the team and its id is needed for the reports.
 */
const OPENING = {
  title: "Opening weekend",
  description: "Five docks, one kiosk and a family ride along the quay.",
  lifeContext: "business",
  color: "#2563eb",
  health: "at_risk",
  tasks: [
    "Walk the opening weekend route",
    "Order signs for the five docks",
    "Brief the weekend helpers",
    "Invite the neighbours to the opening",
  ],
};

/**
 * The day counts from today and is replaced by timestamps on insert. The other fields are stored
 * as they are.
 */
const REPORTS = [
  {
    health: "on_track",
    summary: "Four of five permits are in, and the kiosk’s lease is signed.",
    accomplishments: "The colour of the docks is decided.",
    day: -9,
  },
  {
    health: "at_risk",
    summary: "The Fish Market dock still waits for its permit.",
    blockers: "The city wants to see the loading bay measured.",
    nextSteps: "Measure it and send the photos.",
    day: -2,
  },
];

/**
 * "next" is the number of days until the next due date and is not stored itself. "category" is a
 * name that is exchanged for an id, and the title also serves to find the tasks that came from the
 * rule.
 */
const RULES = [
  {
    title: "Send the invoices",
    category: "Finance",
    frequency: "monthly",
    dueTime: "10:00",
    next: 9,
    priority: "high",
  },
  { title: "Order small parts", category: "Workshop", frequency: "weekly", daysOfWeek: [3], dueTime: "15:00", next: 3 },
  { title: "Take the bins out", category: "Home", frequency: "weekly", daysOfWeek: [4], dueTime: "19:00", next: 2 },
  { title: "Water the plants", category: "Home", frequency: "daily", interval: 3, dueTime: "08:00", next: 1 },
  {
    title: "Book the dentist",
    category: "Health",
    frequency: "monthly",
    interval: 6,
    dueTime: "09:00",
    next: 40,
    status: "paused",
  },
];

interface ProjectSeed {
  /** The titles of the project's tasks. */
  tasks: string[];
}

/**
 * Inserts the project for Maja and returns its id. The task titles are taken out first, so they do
 * not end up in the project record. With a team the sharing fields are added; spreading null adds
 * nothing, so a personal project goes without them.
 */
function addProject(service: Service, { tasks: titles, ...project }: ProjectSeed, team: string | null): string {
  const { id } = projects.insert(
    service,
    { owner: findPerson(service, MAJA).id, team },
    {
      status: "active",
      position: 0,
      ...project,
      ...(team && { visibility: "public", memberAccess: "edit", sharedWithUserIds: [], editorUserIds: [] }),
      createdAt: pastDay(-20, "11:00"),
      updatedAt: pastDay(-4, "11:00"),
    },
  );
  // Searches all tasks, whoever owns them. A title listed in two projects would leave the task in
  // the one added last. The old updatedAt is written back, so the task keeps its time of last
  // change.
  for (const row of tasks.all(service).filter(({ record }) => titles.includes(record.title))) {
    tasks.change(service, row, { projectId: id, updatedAt: row.record.updatedAt });
  }
  return id;
}

export function seedProjects(service: Service): void {
  // The null makes these projects personal to Maja, the business ones included.
  for (const project of PROJECTS) {
    addProject(service, project, null);
  }
  const team = findTeamNamed(service, SPRING_LAUNCH).id;
  const projectId = addProject(service, OPENING, team);
  const authorUserId = findPerson(service, PRIYA).id;
  for (const { day, ...report } of REPORTS) {
    // Publishing, creation and last change share one time, so a report looks published at once and
    // never edited.
    const publishedAt = pastDay(day, "16:00");
    // Fixed numbers, not counted from the records: the 4 stands for the four tasks listed in
    // OPENING and has to follow if that list changes.
    const metricsSnapshot = { openCount: 4, completedCount: 0, overdueCount: 0 };
    statusReports.insert(
      service,
      { owner: authorUserId, team },
      {
        ...report,
        projectId,
        authorUserId,
        status: "published",
        metricsSnapshot,
        publishedAt,
        createdAt: publishedAt,
        updatedAt: publishedAt,
      },
    );
  }
}

export function seedRecurringTasks(service: Service): void {
  const owner = findPerson(service, MAJA).id;
  // The name and the day offset are split off here, so that the rest can be spread into the record
  // unchanged.
  for (const { category: name, next, ...rule } of RULES) {
    // Only Maja's own categories count. If none has the name, the rule is still stored, with an
    // undefined category and life context.
    const category = categories.all(service).find((row) => row.owner === owner && row.record.name === name)?.record;
    // A rule without its own values is active, medium and repeats at every interval. "Book the
    // dentist" overrides two of these: it is paused and has an interval of 6, so every sixth
    // month. The next due date combines the offset with the rule's time, such as 15:00 three days
    // from now for "Order small parts".
    const { id } = recurringTasks.insert(
      service,
      { owner, team: null },
      {
        status: "active",
        interval: 1,
        priority: "medium",
        ...rule,
        category: category?.id,
        lifeContext: category?.lifeContext,
        nextDueDate: inDays(next, rule.dueTime),
      },
    );
    // Links each task with the rule's title to the rule, which is why the rule has to be stored
    // first.
    for (const row of tasks.all(service).filter(({ record }) => record.title === rule.title)) {
      tasks.change(service, row, { recurringTaskId: id, updatedAt: row.record.updatedAt });
    }
  }
}
