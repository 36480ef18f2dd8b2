/*
 * Holds the categories and tasks that `seedTasks` writes into the service, as plain data without
 * ids or fixed dates. Tasks come in three lists, for business, personal life and the team, and the
 * list decides the life context and the team of a task. Dates are offsets from today, so the mix
 * of overdue, current and finished work stays the same on whichever day the seed runs. People and
 * categories are given by short names that `seedTasks` resolves.
 */
import type { LifeContext } from "@shared/common/life-context";
import type { Task } from "@shared/productivity/tasks";

/**
 * Each name must also be a key of `PEOPLE` in `tasks.ts`, which leads from it to an email address.
 */
type Person = "maja" | "priya" | "jonas";
/**
 * Zero is today and negative numbers lie in the past: [1, "10:00"] is tomorrow at ten, [-2] the
 * day before yesterday with no time given.
 */
type Moment = [daysFromToday: number, time?: string];

export interface SeedTask {
  /**
   * Serves as a key as well. `findTaskNamed` and `task-links.ts` look for tasks by their exact
   * title, so a changed title has to be changed there too.
   */
  title: string;
  /**
   * The type admits any name from `CATEGORIES`, whatever its life context. A name that doesn't
   * exist in the context of the task, such as "Home" for a business task, passes the type check
   * but leaves the task without a category.
   */
  category?: (typeof CATEGORIES)[number][0];
  description?: string;
  /**
   * Needed only for work under way. A task with `done` becomes "done" whatever stands here.
   */
  status?: "inprogress";
  priority?: Task["priority"];
  /**
   * When this is left out, the task has no due date.
   */
  due?: Moment;
  start?: Moment;
  /** The day on which the task was completed, counted from today. */
  done?: number;
  /**
   * Days from today, -9 by default. A finished task is moved back if necessary, so that it is
   * created at least three days before its completion.
   */
  created?: number;
  /**
   * In minutes: 1440 is a whole day, and 60 with a due time of 14:00 points to 13:00.
   */
  reminder?: Task["reminderMinutesBefore"];
  hours?: number;
  tags?: string[];
  /**
   * Owner of the task. Once the task is finished, the same person counts as the one who completed
   * it.
   */
  by?: Person;
  /**
   * Independent of `by`: a task can belong to one person and be assigned to another, as "Order
   * signs for the five docks" is.
   */
  assignee?: Person;
  /**
   * A step without "done" is still open. The order in the list is stored with the steps.
   */
  subtasks?: [text: string, state?: "done"][];
  /**
   * Name and content are handed to `keepFile` in this order.
   */
  files?: [name: string, content: string][];
  /**
   * The day and time here are those of the comment and have no influence on the dates of the task.
   */
  comments?: [author: Person, text: string, daysFromToday: number, time: string][];
}

/**
 * A name may occur once per life context, each time with its own color: "Project Mgmt" is there
 * for business and for personal life. `as const` keeps the names as literal types, from which
 * `SeedTask` derives its permitted categories.
 */
export const CATEGORIES = [
  ["Project Mgmt", "business", "#2563eb"],
  ["Productivity", "business", "#7c3aed"],
  ["Workshop", "business", "#d97706"],
  ["Finance", "business", "#059669"],
  ["People", "business", "#db2777"],
  ["Personal Growth", "personal", "#7c3aed"],
  ["Home", "personal", "#d97706"],
  ["Health", "personal", "#059669"],
  ["Travel", "personal", "#0891b2"],
  ["Project Mgmt", "personal", "#0d9488"],
  ["Productivity", "personal", "#2563eb"],
  ["Personal Growth", "business", "#9333ea"],
] as const satisfies [name: string, lifeContext: LifeContext, color: string][];

/**
 * The index in the list becomes the position of the task, so a new entry shifts those after it.
 * Finished tasks stand at the end, after the ones without a date. None names an owner, so all
 * belong to "maja".
 */
export const BUSINESS_TASKS: readonly SeedTask[] = [
  {
    title: "Confirm dock locations with the city",
    category: "Project Mgmt",
    description: "Four of five are approved. Fish Market is still open because of the loading bay.",
    status: "inprogress",
    priority: "high",
    due: [0, "14:00"],
    reminder: 60,
    hours: 1.5,
    tags: ["permits", "city"],
    subtasks: [
      ["Print the dock map", "done"],
      ["Measure the loading bay", "done"],
      ["Take two photos from the quay side"],
    ],
    files: [["dock-list-v3.txt", "Ferry landing\nOld town\nQuay kiosk\nStation\nFish Market (open)\n"]],
    comments: [["maja", "The permit office closes at 4 PM today.", 0, "08:15"]],
  },
  {
    title: "Reply to the city about dock permits",
    category: "Project Mgmt",
    priority: "urgent",
    due: [-2],
    tags: ["permits"],
  },
  { title: "Send last month’s invoices", category: "Finance", priority: "high", due: [-1], hours: 1 },
  {
    title: "Compare helmet supplier quotes",
    category: "Workshop",
    due: [0],
    hours: 2,
    subtasks: [["Ask for the volume discount", "done"], ["Check the delivery times"], ["Order two samples"]],
  },
  {
    title: "Draft the new pricing email",
    category: "Project Mgmt",
    status: "inprogress",
    priority: "high",
    due: [0],
    hours: 1,
  },
  { title: "Order brake pads for the workshop", category: "Workshop", status: "inprogress", due: [0] },
  { title: "Clear the inbox before lunch", category: "Productivity", priority: "low", due: [0] },
  {
    title: "Interview two mechanics",
    category: "People",
    priority: "high",
    due: [1, "10:00"],
    reminder: 30,
    hours: 2,
    subtasks: [["Read both applications", "done"], ["Set up the trial repair"]],
  },
  { title: "Publish the holiday opening hours", category: "Project Mgmt", due: [1] },
  {
    title: "Check the insurance renewal terms before the rental season opens",
    category: "Finance",
    due: [2],
    description: "The premium went up by 8%. Ask whether the cargo bikes can move to the fleet policy.",
  },
  { title: "Photograph the new cargo bikes", category: "Project Mgmt", priority: "low", due: [2], tags: ["website"] },
  { title: "Plan next month’s staff rota", category: "People", start: [2], due: [4], hours: 3 },
  { title: "Block two mornings a week for focused work", category: "Productivity", due: [5] },
  { title: "Draft onboarding copy for launch", category: "Project Mgmt", start: [4], due: [8], hours: 4 },
  { title: "Service the workshop compressor", category: "Workshop", due: [11] },
  {
    title: "Prepare the quarterly VAT return",
    category: "Finance",
    priority: "high",
    due: [16],
    reminder: 1440,
    hours: 5,
  },
  { title: "Look into a second card terminal", category: "Finance", priority: "low" },
  { title: "Sort the spare inner tubes by size", category: "Workshop", priority: "low" },
  { title: "Write down how we close the shop", category: "Productivity" },
  { title: "Answer the school about the repair workshop", category: "People", done: 0 },
  { title: "Choose the new booking provider", category: "Finance", priority: "high", done: -1 },
  { title: "Repaint the cargo bike frames", category: "Workshop", done: -2, hours: 6 },
  { title: "Renew the workshop’s fire certificate", category: "Workshop", priority: "urgent", done: -3 },
  { title: "Set up the weekly review", category: "Productivity", done: -5 },
  { title: "Update the price list in the window", category: "Project Mgmt", done: -6 },
  { title: "Pay last month’s wages", category: "Finance", priority: "high", done: -9 },
];

/**
 * Positions start again at 0 here, apart from those of the business tasks. These too belong to
 * "maja" and have no team.
 */
export const PERSONAL_TASKS: readonly SeedTask[] = [
  { title: "Send the deposit for the cabin", category: "Travel", priority: "high", due: [-2] },
  { title: "Return library books", category: "Home", due: [-1] },
  {
    title: "Call the dentist about Elsa’s check-up",
    category: "Health",
    priority: "high",
    due: [0, "09:30"],
    reminder: 15,
  },
  { title: "Book the train to Gothenburg", category: "Travel", due: [0, "12:00"] },
  { title: "New passport photos", category: "Travel", due: [0] },
  { title: "Pick up the bike from the workshop", category: "Home", due: [0, "17:15"] },
  {
    title: "Finish chapter 6 of the Swedish course",
    category: "Personal Growth",
    status: "inprogress",
    due: [0],
    hours: 0.5,
  },
  { title: "Drop the car at the garage", category: "Home", due: [1, "08:15"], reminder: 60 },
  {
    title: "Bake the cake for Elsa’s birthday",
    category: "Home",
    priority: "high",
    due: [1],
    description: "Elsa’s class has two children with allergies. Pick-up before 3 PM on Friday.",
    subtasks: [["Write the shopping list", "done"], ["Buy oat milk and candles"], ["Borrow the big tin from Ines"]],
  },
  { title: "Run 8 km along the quay", category: "Health", due: [2, "07:00"] },
  { title: "Sign up for the pottery evening", category: "Personal Growth", due: [6] },
  { title: "Plan the week at the cabin", category: "Travel", start: [7], due: [13] },
  { title: "Pick the next book for the reading circle", category: "Personal Growth", priority: "low" },
  { title: "Fix the squeaking kitchen door", category: "Home", priority: "low" },
  { title: "Water the plants", category: "Home", done: 0 },
  { title: "Read 20 pages before bed", category: "Personal Growth", done: -1 },
  { title: "Renew the gym membership", category: "Health", done: -4 },
  { title: "Order new running shoes", category: "Health", done: -8 },
];

/**
 * Stored with the business context and the team "Spring launch", and open to its members for
 * editing. Most entries have no category, which is allowed and gives null. Here `by` and
 * `assignee` spread the work over three people.
 */
export const TEAM_TASKS: readonly SeedTask[] = [
  {
    title: "Walk the opening weekend route",
    category: "Project Mgmt",
    status: "inprogress",
    priority: "high",
    due: [1, "13:00"],
    assignee: "priya",
    comments: [
      ["priya", "@maja The ferry landing is closed until Thursday, so I start at the Fish Market.", -1, "15:40"],
      ["maja", "Good. Take the kiosk keys with you.", -1, "16:05"],
    ],
  },
  { title: "Order signs for the five docks", due: [3], assignee: "jonas", by: "priya", hours: 2 },
  { title: "Brief the weekend helpers", priority: "high", due: [6, "17:30"], assignee: "maja" },
  { title: "Test the rental app on the quay", start: [4], due: [7], assignee: "jonas", by: "jonas" },
  { title: "Invite the neighbours to the opening", priority: "low", due: [12], by: "priya" },
  {
    title: "Sign the lease for the quay kiosk",
    category: "Project Mgmt",
    priority: "urgent",
    done: -2,
    assignee: "maja",
  },
  { title: "Pick the colour of the docks", done: -6, by: "jonas", assignee: "jonas" },
];
