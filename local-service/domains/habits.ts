import { habitsApi } from "@shared/api/habits";
import { type Habit, habitCheckInSchema, habitSchema } from "@shared/productivity/habits";
import { mayChangeIfSharedWith } from "../access";
import { addDays, dayOf, weekdayOf } from "../day-keys";
import { archivedAt, nextPosition } from "../listing";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Call, serve } from "../routes";
import type { Service } from "../state";

export const habits = new Records("habits", habitSchema, {
  missing: "HABIT_NOT_FOUND",
  event: "habits.changed",
  sharingForbidden: "HABIT_VISIBILITY_FORBIDDEN",
  mayChange: mayChangeIfSharedWith,
});

export const checkIns = new Records("habit-check-ins", habitCheckInSchema, {
  missing: "HABIT_CHECK_IN_NOT_FOUND",
  event: "habits.changed",
});

const checkInsOf = (service: Service, habitId: string) =>
  checkIns.all(service).filter(({ record }) => record.habitId === habitId);

const isDue = ({ frequency, daysOfWeek }: Habit, day: string) =>
  frequency === "daily" || daysOfWeek.includes(weekdayOf(day));

/** Counts the due days in a row on which the target was reached. Today can't end a streak before it is over. */
function streaksOf(habit: Habit, done: ReadonlySet<string>, today: string) {
  let currentStreak = 0;
  let bestStreak = 0;
  for (let day = [...done].sort()[0] ?? today; day <= today; day = addDays(day, 1)) {
    if (done.has(day)) {
      currentStreak += 1;
    } else if (isDue(habit, day) && day < today) {
      currentStreak = 0;
    }
    bestStreak = Math.max(bestStreak, currentStreak);
  }
  return { currentStreak, bestStreak };
}

/** The list includes archived habits, unless only those are requested. */
const list = (call: Call<typeof habitsApi.operations.list>) => ({
  habits: habits.list({ ...call, query: { ...call.query, includeArchived: !call.query.archived } }),
});

const create = (call: Call<typeof habitsApi.operations.create>) =>
  habits.create(call, {
    archived: false,
    position: nextPosition(habits.list({ ...call, query: { includeArchived: true } })),
  });

const update = (call: Call<typeof habitsApi.operations.update>) => habits.update(call, archivedAt(call.body.archived));

function addCheckIn(call: Call<typeof habitsApi.operations.addCheckIn>) {
  const { service, body } = call;
  const { owner, team, record: habit } = habits.reach(call);
  if (checkInsOf(service, habit.id).some(({ record }) => record.date === body.date)) {
    return refuse(409, "HABIT_CHECK_IN_ALREADY_EXISTS");
  }
  if (body.count > habit.targetCount) {
    return refuse(400, "HABIT_CHECK_IN_COUNT_EXCEEDS_TARGET");
  }
  return checkIns.insert(service, { owner, team }, { ...body, habitId: habit.id });
}

function removeCheckIn(call: Call<typeof habitsApi.operations.removeCheckIn>) {
  const { id } = habits.get(call);
  const row = checkInsOf(call.service, id).find(({ record }) => record.id === call.path.checkInId);
  checkIns.remove(call.service, row ?? refuse(404, "HABIT_CHECK_IN_NOT_FOUND"));
  return { message: "Check-in removed" };
}

function summary(call: Call<typeof habitsApi.operations.summary>) {
  const { from, to } = call.query;
  const today = dayOf(call.user);
  const items = habits.list({ ...call, query: {} }).map((habit) => {
    const all = checkInsOf(call.service, habit.id).map(({ record }) => record);
    const done = new Set(all.filter(({ count }) => count >= habit.targetCount).map(({ date }) => date));
    return {
      habit,
      checkIns: all.filter(({ date }) => date >= from && date <= to),
      ...streaksOf(habit, done, today),
    };
  });
  return { habits: items, from, to };
}

export const habitRoutes = serve(habitsApi, {
  list,
  create,
  update,
  delete: habits.delete,
  addCheckIn,
  removeCheckIn,
  summary,
  listByTeam: list,
  createForTeam: create,
  updateForTeam: update,
  deleteForTeam: habits.delete,
  addCheckInForTeam: addCheckIn,
  removeCheckInForTeam: removeCheckIn,
  summaryForTeam: summary,
});
