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

/** A change of a routine's progress. Null means that there is no completion. */
export interface RoutineTick {
  routineId: string;
  apply: (stepsCompleted: readonly string[] | null, routine: Routine) => string[] | null;
}

export interface RoutinesTodaySnapshot {
  /** The day of the list, according to the service and to this device. "" until it has loaded. */
  date: string;
  readOn: string;
  /** Except archived ones. */
  routines: readonly Routine[];
  /** Ticks that are being sent. Empty in the confirmed value. */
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
    // Keep routines that were just saved for other days. Otherwise they would disappear as soon as the user has saved
    // them.
    const forOtherDays = (held?.date === date ? held.routines : []).filter(
      (routine) => !isScheduledOn(date)(routine) && !routines.some(({ id }) => id === routine.id),
    );
    const shown = [...forOtherDays, ...reuseUnchanged(listed, held?.routines, getItemId)];
    discardDraftsOfUnlisted(held?.routines ?? [], shown);
    return { date, readOn, routines: shown, ticks: [] };
  },
});

/** Removes those routines when the user leaves the page. */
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
