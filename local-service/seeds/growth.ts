/*
 * Seeds habits with their check-ins, goals and routines. Maja's personal ones come from the three
 * tables, where the place in a table becomes the stored position, and the ones for the team are
 * written out one by one afterwards. Days are counted from today, so the data looks recent
 * whenever it is seeded. The dates inside `HABITS` and `GOALS` are computed once, when the module
 * is loaded, and the others when `seedGrowth` runs.
 */
import { ALL_WEEKDAYS, DEFAULT_WEEKDAYS } from "@shared/common/weekdays";
import { addDays, dayOf } from "../day-keys";
import { goals } from "../domains/goals";
import { checkIns, habits } from "../domains/habits";
import { routines } from "../domains/routines";
import { withIds } from "../ids";
import type { Service } from "../state";
import { inDays, pastDay } from "./days";
import { findPerson, findTeamNamed, JONAS, MAJA, PRIYA, SPRING_LAUNCH } from "./people";

/**
 * Tuesday and Saturday, in the numbering of `Date.getDay`, where Sunday is 0.
 */
const RUNNING_DAYS = [2, 6];

/** Returns the days of the last two weeks that are such weekdays, counted from today, latest first. */
const pastDaysOn = (weekdays: readonly number[]) =>
  Array.from({ length: 14 }, (_, index) => -1 - index).filter((day) =>
    weekdays.includes(new Date(inDays(day)).getDay()),
  );

/** `done` are the days on which the target was reached, counted from today. `today` is the count so far. */
const HABITS = [
  { title: "Read 20 pages", color: "#7c3aed", reminderTime: "21:30", done: [-1, -2, -3, -4, -5, -6, -8, -9, -11, -12] },
  { title: "Glasses of water", color: "#0d9488", targetCount: 6, done: [-1, -2, -4], today: 6 },
  { title: "Stretch before bed", color: "#ea580c", done: [-1, -3, -4, -7] },
  {
    title: "Go for a run",
    description: "Along the quay, before the shop opens.",
    color: "#16a34a",
    frequency: "weekly",
    daysOfWeek: RUNNING_DAYS,
    done: pastDaysOn(RUNNING_DAYS).toSpliced(2, 1),
  },
];

/**
 * `reached` says how many milestones are done, counted from the first. `progressPercent` is stored
 * as written and not computed from them, so change both together: one of three goes with 33.
 */
const GOALS = [
  {
    title: "Run 10 km along the quay",
    description:
      "From the ferry landing to the Fish Market and back, without walking. Two runs a week, the long one on Saturday.",
    color: "#16a34a",
    targetDate: inDays(70),
    progressPercent: 33,
    milestones: ["Run 5 km without a break", "Run 8 km", "Run 10 km"],
    reached: 1,
  },
  {
    title: "Finish the Swedish course",
    description: "One chapter a week, on the tram.",
    color: "#2563eb",
    targetDate: inDays(120),
    progressPercent: 33,
    milestones: ["Chapters 1 to 5", "Chapters 6 to 10", "Final test"],
    reached: 1,
  },
  { title: "Read 12 books", color: "#7c3aed", progressPercent: 25, milestones: [], reached: 0 },
  {
    title: "Grow tomatoes on the balcony",
    color: "#ea580c",
    progressPercent: 100,
    status: "completed",
    milestones: [],
    reached: 0,
  },
];

/**
 * `as const` keeps each step a pair of text and number. Without it the steps would be plain arrays
 * of mixed values, which `stepsOf` doesn't accept.
 */
const ROUTINES = [
  {
    title: "Morning reset",
    description: "Twenty minutes before the phone.",
    timeOfDay: "07:00",
    daysOfWeek: ALL_WEEKDAYS,
    reminderMinutesBefore: 5,
    steps: [
      ["Open the windows", 2],
      ["Make the bed", 3],
      ["Stretch", 10],
      ["Look at the day’s plan", 5],
    ],
  },
  {
    title: "Closing the shop",
    timeOfDay: "18:00",
    daysOfWeek: DEFAULT_WEEKDAYS,
    steps: [
      ["Count the till", 10],
      ["Charge the e-bikes", 5],
      ["Lock the back door", 1],
    ],
  },
] as const;

/**
 * The order comes from the place in the list, starting at 0: "Make the bed" becomes the step with
 * 3 minutes and order 1.
 */
const stepsOf = (steps: readonly (readonly [title: string, minutes: number])[]) =>
  withIds(steps.map(([title, durationMinutes], order) => ({ title, durationMinutes, order })));

export function seedGrowth(service: Service): void {
  const maja = findPerson(service, MAJA);
  const personal = { owner: maja.id, team: null };
  // This is today's day key for Maja. Jonas's check-ins further down are counted from it too.
  const today = dayOf(maja);
  // Thirty days ago is earlier than the oldest check-in made here, which is at most 14 days back.
  const created = { createdAt: pastDay(-30, "08:00"), updatedAt: pastDay(-30, "08:00"), archived: false };

  // `done` and `today` are taken out so that they don't become fields of the habit. The count gets
  // another name because `today` already holds the day key.
  HABITS.forEach(({ done, today: countToday, ...habit }, position) => {
    // The defaults stand first so that a habit can replace them, as the run does with "weekly" and
    // the water with a target of 6.
    const whole = { frequency: "daily", targetCount: 1, ...habit };
    const { id: habitId } = habits.insert(service, personal, { ...whole, position, ...created });
    for (const day of done) {
      // A day counts as done when the target is met, so each past check-in gets the full target: 6
      // glasses for the water, 1 for the reading.
      checkIns.insert(service, personal, { habitId, date: addDays(today, day), count: whole.targetCount });
    }
    // A habit without a count for today gets no check-in for today, rather than one with zero.
    if (countToday) {
      checkIns.insert(service, personal, { habitId, date: today, count: countToday });
    }
  });
  GOALS.forEach(({ milestones, reached, ...goal }, position) => {
    // With `reached` at 1, only the milestone with order 0 passes the test and is done.
    const steps = withIds(milestones.map((title, order) => ({ title, order, done: order < reached })));
    // The status comes before the spread, so the tomatoes keep their "completed".
    goals.insert(service, personal, { status: "active", ...goal, milestones: steps, position, ...created });
  });
  ROUTINES.forEach((routine, position) => {
    routines.insert(service, personal, { ...routine, steps: stepsOf(routine.steps), position, ...created });
  });

  const team = findTeamNamed(service, SPRING_LAUNCH).id;
  // Fields written before `...shared` are replaced by it and fields after it win. Anything that
  // differs, such as another position or visibility, must therefore stand below the spread.
  const shared = { visibility: "public", sharedWithUserIds: [], position: 0, ...created };
  const jonas = { owner: findPerson(service, JONAS).id, team };
  const priya = { owner: findPerson(service, PRIYA).id, team };
  const ride = habits.insert(service, jonas, {
    title: "Ride to work",
    color: "#16a34a",
    frequency: "weekly",
    daysOfWeek: DEFAULT_WEEKDAYS,
    targetCount: 1,
    ...shared,
  });
  // Leaves out the fifth and sixth entries, counted from the latest, so the ride has a gap in its
  // past.
  for (const day of pastDaysOn(DEFAULT_WEEKDAYS).toSpliced(4, 2)) {
    checkIns.insert(service, jonas, { habitId: ride.id, date: addDays(today, day), count: 1 });
  }
  // Restricted to Maja and Jonas besides Priya, who owns it.
  goals.insert(service, priya, {
    title: "Sign two sponsors",
    description: "Not for everybody until the contracts are signed.",
    color: "#db2777",
    status: "active",
    progressPercent: 50,
    milestones: withIds(["The ferry line", "The bakery"].map((title, order) => ({ title, order, done: order === 0 }))),
    ...shared,
    visibility: "restricted",
    sharedWithUserIds: [maja.id, jonas.owner],
    position: 1,
  });
  routines.insert(service, jonas, {
    title: "Open the workshop",
    timeOfDay: "08:30",
    daysOfWeek: ALL_WEEKDAYS,
    steps: stepsOf([
      ["Switch on the compressor", 2],
      ["Read the night’s damage reports", 10],
      ["Sort the repair queue", 10],
    ]),
    ...shared,
    position: 1,
  });
  // Maja owns this goal too, but the team in its place sets it apart from her personal ones.
  goals.insert(
    service,
    { owner: maja.id, team },
    {
      title: "Open five docks",
      description: "All five in service by the first warm weekend.",
      color: "#2563eb",
      targetDate: inDays(45),
      status: "active",
      progressPercent: 33,
      milestones: withIds(
        ["All permits", "Docks delivered", "Opening weekend"].map((title, order) => ({
          title,
          order,
          done: order === 0,
        })),
      ),
      ...shared,
    },
  );
  routines.insert(service, priya, {
    title: "Monday check of the docks",
    timeOfDay: "09:00",
    daysOfWeek: [1],
    steps: stepsOf([
      ["Count the bikes", 15],
      ["Test the locks", 20],
    ]),
    ...shared,
  });
}
