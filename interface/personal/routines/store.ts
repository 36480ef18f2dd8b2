import { isRoutineScheduledForDate, type Routine } from "@shared/productivity/routines";
import type { ProductivityScope } from "../../core/teams/productivity-scope";
import { onRoutinesDataChanged } from "../../data/data-events";
import { createResource } from "../../data/resource";
import { reuseUnchanged } from "../../data/reuse-unchanged";
import { dayKeyFromDate, parseDayKey } from "../../kit/dates/days";
import { getItemId } from "../library/items";
import { discardDraftsOfUnlisted } from "../library/sub-item-drafts";
import { LIBRARY_KEYS, type LibraryKind } from "../library/writes";
import { type CreateRoutinePayload, routineRequests, type UpdateRoutinePayload } from "./requests";

/** A change of a routine's progress. Null, before or after it, is no completion at all. */
export interface RoutineTick {
  routineId: string;
  apply: (stepsCompleted: readonly string[] | null, routine: Routine) => string[] | null;
}

export interface RoutinesTodaySnapshot {
  /** The day that the service listed, and the day on this device when it did. Empty before the first load. */
  date: string;
  readOn: string;
  /** Without the archived ones. */
  routines: readonly Routine[];
  /** The ticks that are on their way. What is confirmed has none. */
  ticks: readonly RoutineTick[];
}

const isScheduledOn = (date: string) => (routine: Routine) =>
  isRoutineScheduledForDate(routine.daysOfWeek, parseDayKey(date));

export const routinesResource = createResource<ProductivityScope, RoutinesTodaySnapshot, unknown>({
  ...LIBRARY_KEYS,
  initial: { date: "", readOn: "", routines: [], ticks: [] },
  changedBy: onRoutinesDataChanged,
  async read(scope, held) {
    const readOn = dayKeyFromDate(new Date());
    const { date, routines } = await routineRequests(scope).listToday();
    const listed = routines.filter(({ archived }) => !archived);
    // A routine that was just saved for other days would vanish before its author's eyes.
    const forOtherDays = (held?.date === date ? held.routines : []).filter(
      (routine) => !isScheduledOn(date)(routine) && !routines.some(({ id }) => id === routine.id),
    );
    const shown = [...forOtherDays, ...reuseUnchanged(listed, held?.routines, getItemId)];
    discardDraftsOfUnlisted(held?.routines ?? [], shown);
    return { date, readOn, routines: shown, ticks: [] };
  },
});

/** For a page that is left: the routines saved on it for other days leave today's list. */
export const dropRoutinesOfOtherDays = (scope: ProductivityScope): void =>
  routinesResource.commit((snapshot) => {
    const routines = snapshot.routines.filter(isScheduledOn(snapshot.date));
    return routines.length < snapshot.routines.length ? { ...snapshot, routines } : snapshot;
  }, scope);

export const ROUTINES: LibraryKind<RoutinesTodaySnapshot, Routine, CreateRoutinePayload, UpdateRoutinePayload> = {
  resource: routinesResource,
  requests: routineRequests,
  itemsOf: ({ routines }) => routines,
  withItems: (snapshot, routines) => ({ ...snapshot, routines }),
  isArchived: ({ archived }) => archived,
};
