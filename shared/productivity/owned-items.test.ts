/*
 * Checks the request and record schemas of habits, goals, routines, recurring tasks and projects
 * side by side, because they follow the same conventions. The first two tables run one rule over
 * many schemas: what creation requires and fills in, and that an update adds nothing. The
 * remaining tests read stored records with missing keys and check the extra rules for items of a
 * team. The constants at the top are shared by these cases.
 */
import { expect, it } from "vitest";
import { createGoalRequestSchema, updateGoalRequestSchema, updateTeamGoalRequestSchema } from "./goals";
import {
  createHabitRequestSchema,
  createTeamHabitRequestSchema,
  habitSchema,
  updateHabitRequestSchema,
  updateTeamHabitRequestSchema,
} from "./habits";
import { createProjectRequestSchema, createTeamProjectRequestSchema, updateProjectRequestSchema } from "./projects";
import {
  createRecurringTaskRequestSchema,
  createTeamRecurringTaskRequestSchema,
  recurringTaskSchema,
  updateRecurringTaskRequestSchema,
} from "./recurring-tasks";
import { createRoutineRequestSchema, updateRoutineRequestSchema, updateTeamRoutineRequestSchema } from "./routines";

const ID = "11111111-1111-1111-1111-111111111111";
const now = "2026-03-12T08:00:00Z";
const color = "#0d9488";
/**
 * The least that a recurring task needs besides its life context. It serves both as a request and
 * as part of a stored record below.
 */
const rule = { title: "A", frequency: "weekly", dueTime: "09:00", nextDueDate: now };

// Each row holds a name, a schema, the smallest valid request and the defaults that parsing adds.
// The routine shows that `daysOfWeek` is required but may be an empty list.
it.each([
  ["habit", createHabitRequestSchema, { title: "A", color }, { frequency: "daily", targetCount: 1 }],
  ["goal", createGoalRequestSchema, { title: "A", color }, { status: "active" }],
  ["routine", createRoutineRequestSchema, { title: "A", daysOfWeek: [], timeOfDay: "07:30" }, {}],
  ["recurring task", createRecurringTaskRequestSchema, { ...rule, lifeContext: "personal" }, { interval: 1 }],
  ["project", createProjectRequestSchema, { title: "A", color, lifeContext: "personal" }, { status: "active" }],
  [
    "team habit",
    createTeamHabitRequestSchema,
    { title: "A", color },
    { frequency: "daily", targetCount: 1, visibility: "private", sharedWithUserIds: [] },
  ],
])("a new %s needs no more than this, and gets its defaults", (_, schema, request, defaults) => {
  // The comparison covers the whole result, so a new default in a schema fails here until it is
  // added to the row.
  expect(schema.parse(request)).toEqual({ ...request, ...defaults });
  // Takes away one key at a time, which proves that the request in the row is really minimal.
  for (const key of Object.keys(request)) {
    expect(schema.safeParse({ ...request, [key]: undefined }).success).toBe(false);
  }
});

// An update must come back exactly as sent. If a field with a default got into one of these
// schemas, a rename would silently overwrite the stored value.
it.each([
  ["habit", updateHabitRequestSchema],
  ["team habit", updateTeamHabitRequestSchema],
  ["goal", updateGoalRequestSchema],
  ["team goal", updateTeamGoalRequestSchema],
  ["routine", updateRoutineRequestSchema],
  ["team routine", updateTeamRoutineRequestSchema],
  ["recurring task", updateRecurringTaskRequestSchema],
  ["project", updateProjectRequestSchema],
])("renaming a %s changes nothing else", (_, schema) => {
  expect(schema.parse({ title: "B" })).toEqual({ title: "B" });
});

/**
 * Leaves out `teamId` and the sharing fields on purpose, so the tests below show that records
 * without them can still be read.
 */
const stored = { id: ID, userId: ID, title: "A", createdAt: now, updatedAt: now };

/**
 * Reading is lenient in places: the colour is a plain name here and the same weekday appears
 * twice, yet the record is valid.
 */
const habit = {
  ...stored,
  description: null,
  color: "teal",
  frequency: "weekly",
  daysOfWeek: [1, 1],
  targetCount: 1,
  reminderTime: null,
  archived: false,
  archivedAt: null,
  position: 0,
};

// Each row changes the valid habit in one respect. Weekday 7 is out of range, the time lacks its
// leading zero, and 101 ids are too many to share with.
it.each([
  [{}, true],
  [{ daysOfWeek: [7] }, false],
  [{ reminderTime: "7:30" }, false],
  [{ sharedWithUserIds: Array(101).fill(ID) }, false],
])("reads a habit as the service keeps it: %o", (change, readable) => {
  expect(habitSchema.safeParse({ ...habit, ...change }).success).toBe(readable);
});

it("reads an item without a team as a personal one", () => {
  const recurring = { ...stored, ...rule, lifeContext: "personal", status: "active", interval: 1, tags: [""] };
  expect(habitSchema.parse(habit).teamId).toBeNull();
  expect(recurringTaskSchema.parse({ ...recurring, category: ID, priority: "low" })).toMatchObject({
    teamId: null,
    description: null,
  });
  // Without a category the record is refused: unlike `teamId` and `description`, it has no default
  // to fall back on.
  expect(recurringTaskSchema.safeParse({ ...recurring, priority: "low" }).success).toBe(false);
});

// A life context sent by the client is dropped without an error, since Zod objects strip unknown
// keys.
it("a team's rule has no life context, and is shared with somebody when restricted", () => {
  expect(createTeamRecurringTaskRequestSchema.parse({ ...rule, lifeContext: "personal" })).not.toHaveProperty(
    "lifeContext",
  );
  const refusal = createTeamRecurringTaskRequestSchema.safeParse({ ...rule, visibility: "restricted" }).error;
  expect(refusal?.issues).toMatchObject([{ path: ["sharedWithUserIds"], message: "Pick at least one teammate" }]);
});

// Both problems must come back from one parse, in this order, so a form can mark the two fields at
// once.
it("reports every access rule that a team project breaks", () => {
  const request = { title: "A", color, memberAccess: "edit", editorUserIds: [ID] };
  expect(createTeamProjectRequestSchema.safeParse(request).error?.issues.map((issue) => issue.path)).toEqual([
    ["memberAccess"],
    ["editorUserIds"],
  ]);
});
