/*
 * Builds habits, routines and goals for tests and imitates the service that stores them. Each kind
 * of record has its own in-memory collection, and the mocks in `bridge` read and write these
 * collections. A test can therefore set up or inspect records directly while the client works
 * through the mocks. The mocks hand out clones, whereas `get` on a collection returns the stored
 * object itself.
 */
import type { Goal } from "@shared/productivity/goals";
import type { Habit, HabitCheckIn } from "@shared/productivity/habits";
import type { Routine, RoutineCompletion } from "@shared/productivity/routines";
import { vi } from "vitest";
import { dayKeyFromDate } from "../kit/dates/days";
import { maja } from "./bridge";

/** The title is the id. */
const listed = (id: string) => ({
  id,
  title: id,
  description: null,
  userId: maja.id,
  teamId: null,
  position: 0,
  archivedAt: null,
  createdAt: maja.createdAt,
  updatedAt: maja.updatedAt,
});

export const aHabit = (id: string, more: Partial<Habit> = {}): Habit => ({
  ...listed(id),
  color: "#0d9488",
  frequency: "daily",
  daysOfWeek: [],
  targetCount: 1,
  reminderTime: null,
  archived: false,
  ...more,
});

/**
 * A step's title is also its id, so titles should differ within a routine. Its index serves as
 * both order and duration: two steps last 0 and 1 minutes. With all seven weekdays set, the
 * routine is listed today whatever the date.
 */
export const aRoutine = (id: string, steps: string[], more: Partial<Routine> = {}): Routine => ({
  ...listed(id),
  daysOfWeek: [0, 1, 2, 3, 4, 5, 6],
  timeOfDay: "07:00",
  reminderMinutesBefore: null,
  archived: false,
  steps: steps.map((title, order) => ({ id: title, title, order, durationMinutes: order })),
  ...more,
});

/** `milestones` maps ids to whether they are completed. */
export const aGoal = (id: string, milestones: Record<string, boolean> = {}, more: Partial<Goal> = {}): Goal => ({
  ...listed(id),
  targetDate: null,
  status: "active",
  progressPercent: 0,
  color: "#2563eb",
  milestones: Object.entries(milestones).map(([title, done], order) => ({ id: title, title, done, order })),
  ...more,
});

/**
 * Items are kept in a map by id, in the order they were added. Putting an existing id replaces the
 * item without moving it, so an update doesn't reorder the list.
 */
function collection<Item extends { id: string }>(initial: readonly Item[]) {
  const stored = new Map(initial.map((item) => [item.id, item]));
  function get(id: string): Item {
    const item = stored.get(id);
    if (!item) {
      // A plain object with a `code` is thrown. In the async `update` and `delete` it becomes a
      // rejected promise.
      throw { code: "NOT_FOUND", message: "Not found" };
    }
    return item;
  }
  function put(item: Item) {
    stored.set(item.id, item);
    // The caller gets a clone, so changing the answer doesn't change what is stored.
    return structuredClone(item);
  }
  return {
    get,
    put,
    all: () => structuredClone([...stored.values()]),
    // The patch overrides the stored fields, but `updatedAt` comes last and is renewed even if the
    // patch contains one.
    update: async (id: string, patch: object) => put({ ...get(id), ...patch, updatedAt: new Date().toISOString() }),
    async delete(id: string) {
      // Going through `get` makes an unknown id fail, where deleting it from the map would pass
      // silently.
      stored.delete(get(id).id);
      return { message: "Deleted" };
    },
  };
}

interface LibraryRecords {
  habits?: Habit[];
  routines?: Routine[];
  goals?: Goal[];
}

/** A service's personal library. `bridge` contains its mocks, the rest what is stored. It doesn't calculate streaks. */
export function createFakeLibrary(initial: LibraryRecords) {
  const habits = collection(initial.habits ?? []);
  const routines = collection(initial.routines ?? []);
  const goals = collection(initial.goals ?? []);
  // Check-ins and completions start empty. Fill them through the mocks or with `put`.
  const checkIns = collection<HabitCheckIn>([]);
  const completions = collection<RoutineCompletion>([]);
  const newId = () => crypto.randomUUID();
  const now = () => new Date().toISOString();

  type Api = Pick<typeof window, "habits" | "routines" | "goals">;
  // The summary includes both end days, as `from <= date` and `date <= to` show. Dates are
  // compared as text, which needs keys whose text order is their date order. From "2026-03-01" to
  // "2026-03-07", a check-in on the 7th counts and one on the 8th doesn't. Each check-in gets a
  // new id, so two on one day remain separate records.
  const bridge = {
    habits: {
      list: vi.fn<Api["habits"]["list"]>(async () => ({ habits: habits.all() })),
      summary: vi.fn<Api["habits"]["summary"]>(async (from, to) => ({
        from,
        to,
        habits: habits.all().map((habit) => ({
          habit,
          checkIns: checkIns.all().filter(({ habitId, date }) => habitId === habit.id && from <= date && date <= to),
          currentStreak: 0,
          bestStreak: 0,
        })),
      })),
      update: vi.fn<Api["habits"]["update"]>(habits.update),
      delete: vi.fn<Api["habits"]["delete"]>(habits.delete),
      addCheckIn: vi.fn<Api["habits"]["addCheckIn"]>(async (habitId, { date, count = 1 }) =>
        checkIns.put({ id: newId(), habitId, date, count, note: null, createdAt: now() }),
      ),
      removeCheckIn: vi.fn<Api["habits"]["removeCheckIn"]>((_, id) => checkIns.delete(id)),
    },
    routines: {
      list: vi.fn<Api["routines"]["list"]>(async () => ({ routines: routines.all() })),
      listToday: vi.fn<Api["routines"]["listToday"]>(async () => ({
        date: dayKeyFromDate(new Date()),
        routines: routines.all().filter(({ daysOfWeek }) => daysOfWeek.includes(new Date().getDay())),
      })),
      update: vi.fn<Api["routines"]["update"]>(routines.update),
      delete: vi.fn<Api["routines"]["delete"]>(routines.delete),
      complete: vi.fn<Api["routines"]["complete"]>(async (routineId, { stepsCompleted = [] } = {}) =>
        completions.put({ id: newId(), routineId, stepsCompleted, completedAt: now() }),
      ),
      removeCompletion: vi.fn<Api["routines"]["removeCompletion"]>((_, id) => completions.delete(id)),
    },
    goals: {
      list: vi.fn<Api["goals"]["list"]>(async () => ({ goals: goals.all() })),
      update: vi.fn<Api["goals"]["update"]>(goals.update),
      delete: vi.fn<Api["goals"]["delete"]>(goals.delete),
    },
  };
  // These are the collections that the mocks use, so a record put here later appears in the next
  // list call.
  return { bridge, habits, routines, goals, checkIns, completions };
}
