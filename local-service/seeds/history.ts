/*
 * Adds the older past that the other seeds leave out: completed tasks for Maja and three teams,
 * earlier check-ins for her reading habit, and her planning preferences. Short lists of titles and
 * people are repeated by `inTurn`, and `finished` spreads the results over the past months.
 * Categories, teams and the records of `growth.ts` must be there before, because tasks, check-ins
 * and focus goals refer to them.
 */
import type { LifeContext } from "@shared/common/life-context";
import { addDays, dayOf } from "../day-keys";
import { goals } from "../domains/goals";
import { checkIns, habits } from "../domains/habits";
import { planningPrefs } from "../domains/planning-prefs";
import { categories, tasks } from "../domains/task-records";
import type { Service } from "../state";
import { inDays, pastDay } from "./days";
import { findPerson, findTeamNamed, JONAS, MAJA, PRIYA, SPRING_LAUNCH, TOMAS } from "./people";

/**
 * The category is given by name and looked up later among Maja's own. A name that matches none
 * leaves the task without a category.
 */
type Chore = readonly [title: string, category: string];

const CHORES: Record<LifeContext, readonly Chore[]> = {
  personal: [
    ["Clean the kitchen", "Home"],
    ["Swim at the harbour bath", "Health"],
    ["Do the Swedish homework", "Personal Growth"],
    ["Take out the recycling", "Home"],
    ["Top up the tram card", "Travel"],
    ["Ring Grandma", ""],
  ],
  business: [
    ["Check the spare parts shelf", "Workshop"],
    ["File the receipts", "Finance"],
    ["Update the roadmap", "Project Mgmt"],
    ["Inspect the rental fleet", "Workshop"],
    ["Draw up the shift plan", "People"],
    ["Clear the voicemail", ""],
  ],
};

/** `open` are the titles of open tasks with their due days, counted from today. */
const TEAM_WORK: readonly {
  team: string;
  /**
   * A person listed twice gets twice the share: Jonas completes 18 of the 36 Workshop tasks.
   */
  people: string[];
  done: string[];
  /**
   * How many completed tasks to make. The titles in `done` repeat until the number is reached.
   */
  count: number;
  open: [string, number][];
}[] = [
  {
    team: SPRING_LAUNCH,
    people: [PRIYA, MAJA, JONAS],
    done: ["Walk a dock site", "Answer the city’s questions", "Test a lock sample"],
    count: 30,
    open: [],
  },
  {
    team: "Workshop",
    people: [JONAS, TOMAS, JONAS, MAJA],
    done: ["True a rear wheel", "Replace a chain", "Bleed the cargo bike’s brakes"],
    count: 36,
    open: [
      ["Calibrate the torque wrenches", -6],
      ["Return the faulty batteries", -2],
      ["Sort the tyre rack", 4],
    ],
  },
  {
    team: "Front desk",
    people: [PRIYA, MAJA],
    done: ["Confirm a group booking", "Refund a deposit", "Restock the city maps"],
    count: 20,
    open: [
      ["Chase the hotel’s invoice", -3],
      ["Reprint the price list", 6],
    ],
  },
];

const EVENTS = [
  ["Lunch with Signe", "12:30"],
  ["Choir practice", "19:00"],
] as const;

/** These tasks come after those of the other seeds. */
const FIRST_POSITION = 100;

/** Returns one of `count` tasks completed within some weeks. Most were completed lately, and every fifth was late. */
function finished(index: number, count: number, weeks: number, byUserId: string) {
  // The power bends the line towards today. For index 24 of 48 over 26 weeks, 0.5 ** 1.7 * 182 is
  // about 56.02, so the task was completed 57 days ago, where an even spread would give 92. Index
  // 0 lands on yesterday, so nothing here is completed today.
  const day = -1 - Math.floor((index / count) ** 1.7 * weeks * 7);
  // Every seventh task has no due date, and that test comes first: index 34 would also be a late
  // one, but gets null. Late tasks were due two days before completion, which is still after their
  // creation five days before it.
  const completedAt = pastDay(day, "15:40");
  return {
    status: "done",
    priority: "medium",
    dueDate: index % 7 === 6 ? null : inDays(index % 5 === 4 ? day - 2 : day),
    position: FIRST_POSITION + index,
    completedAt,
    completedByUserId: byUserId,
    createdAt: inDays(day - 5, "09:10"),
    updatedAt: completedAt,
  };
}

/**
 * Makes more copies than needed and cuts the surplus, so any list that isn't empty is long enough:
 * three values and a count of 5 give a, b, c, a, b. An empty list gives an empty result.
 */
const inTurn = <Value>(values: readonly Value[], count: number): Value[] =>
  Array.from({ length: count }, () => values)
    .flat()
    .slice(0, count);

/** Adds half a year of completed tasks, and a day that has already begun. */
export function seedHistory(service: Service): void {
  seedOwnTasks(service);
  seedTeamTasks(service);
  seedHabitAndPlans(service);
}

function seedOwnTasks(service: Service): void {
  const place = { owner: findPerson(service, MAJA).id, team: null };
  // `flatMap` filters and unwraps in one step: an empty array drops the row, and a record stays as
  // one entry.
  const own = categories
    .all(service)
    .flatMap(({ owner, team, record }) => (owner === place.owner && !team ? record : []));
  for (const lifeContext of ["personal", "business"] as const) {
    // Six chores for 48 tasks, so each title appears eight times in its life context.
    const drafts = inTurn(CHORES[lifeContext], 48).map(([title, name], index, all) => {
      // The life context is compared as well, so a category of the same name in the other context
      // isn't taken.
      const category = own.find((other) => other.name === name && other.lifeContext === lifeContext);
      return {
        title,
        lifeContext,
        category,
        categoryId: category?.id,
        ...finished(index, all.length, 26, place.owner),
      };
    });
    tasks.insertMany(service, place, drafts);
  }

  // Position 200 is behind the completed tasks, which end at 147. The two events follow at 201 and
  // 202.
  const today = { lifeContext: "personal", priority: "medium", position: 2 * FIRST_POSITION };
  const completedAt = pastDay(0, "07:45");
  tasks.insertMany(service, place, [
    {
      ...today,
      title: "Sort the week’s post",
      status: "done",
      dueDate: inDays(0),
      estimateHours: 0.5,
      completedAt,
      completedByUserId: place.owner,
      updatedAt: completedAt,
    },
    ...EVENTS.map(([title, time], index) => ({
      ...today,
      title,
      status: "todo",
      dueDate: inDays(0, time),
      position: today.position + 1 + index,
      description: `Source: https://calendar.google.com/calendar/event?eid=demo${index}`,
    })),
  ]);
}

function seedTeamTasks(service: Service): void {
  const shared = {
    lifeContext: "business",
    visibility: "public",
    memberAccess: "edit",
    sharedWithUserIds: [],
    editorUserIds: [],
  };
  for (const { team: name, people, done, count, open } of TEAM_WORK) {
    const team = findTeamNamed(service, name).id;
    // Titles and people repeat independently, so the pairs shift: in the Workshop, the fourth task
    // is "True a rear wheel" again, but by Maja instead of Jonas.
    const titles = inTurn(done, count);
    inTurn(people, count).forEach((email, index) => {
      const owner = findPerson(service, email).id;
      // The owner is also stored as the one who completed the task.
      tasks.insert(service, { owner, team }, { ...shared, title: titles[index], ...finished(index, count, 24, owner) });
    });
    // Open tasks start at position 0, ahead of the completed ones at 100 and later. A negative due
    // day makes a task overdue; the creation 12 days ago is before the earliest of them, at -6.
    const drafts = open.map(([title, due], position) => ({
      ...shared,
      title,
      status: "todo",
      priority: "medium",
      dueDate: inDays(due),
      position,
      createdAt: inDays(-12, "09:10"),
    }));
    tasks.insertMany(service, { owner: findPerson(service, MAJA).id, team }, drafts);
  }
}

function seedHabitAndPlans(service: Service): void {
  const maja = findPerson(service, MAJA);
  const place = { owner: maja.id, team: null };
  const isOwn = (row: { owner: string; team: string | null }) => row.owner === maja.id && !row.team;
  const today = dayOf(maja);

  // The last two weeks of this habit are added by `growth.ts`.
  const reading = habits.all(service).find((row) => isOwn(row) && row.record.title === "Read 20 pages");
  if (reading) {
    // The habit was created 30 days ago by its own seed. It must become older than the check-ins
    // added below, which go back almost 90 days.
    habits.change(service, reading, { createdAt: pastDay(-91, "08:00") });
    // Covers the days from -15 to -90 without the multiples of six, which leaves 63 check-ins with
    // regular gaps. Starting at -15 keeps clear of the two weeks that are already filled, so no
    // day gets a second check-in.
    const days = Array.from({ length: 76 }, (_, index) => -15 - index).filter((day) => day % 6 !== 0);
    const drafts = days.map((day) => ({ habitId: reading.record.id, date: addDays(today, day), count: 1 }));
    checkIns.insertMany(service, place, drafts);
  }

  // In an older data file, the user may already have saved preferences.
  if (!planningPrefs.all(service).some(isOwn)) {
    // Only active goals of her own can be in focus, so the completed one and those of the team are
    // left out. With fewer than two, the slices below are just shorter.
    const goalIds = goals
      .all(service)
      .flatMap((row) => (isOwn(row) && row.record.status === "active" ? row.record.id : []));
    planningPrefs.insert(service, place, {
      morningCutoffHour: 12,
      focusGoalIds: goalIds.slice(0, 2),
      reflections: { [addDays(today, -1)]: "A slow start, but the run along the quay cleared my head." },
      monthlyPlans: {
        [today.slice(0, 7)]: {
          focusGoalIds: goalIds.slice(0, 1),
          note: "Keep the evenings free, and run twice a week.",
        },
      },
    });
  }
}
