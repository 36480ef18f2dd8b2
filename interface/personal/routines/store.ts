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
  /** Those of all days, except archived ones. */
  routines: readonly Routine[];
  /** Ticks that are being sent. Empty in the confirmed value. */
  ticks: readonly RoutineTick[];
}

export const routinesDueOn = (date: string, routines: readonly Routine[]): readonly Routine[] =>
  date === "" ? [] : routines.filter(({ daysOfWeek }) => isRoutineScheduledForDate(daysOfWeek, parseDayKey(date)));

export const routinesResource = createResource<ProductivityScope, RoutinesTodaySnapshot, unknown>({
  ...LIBRARY_KEYS,
  initial: { date: "", readOn: "", routines: [], ticks: [] },
  changedBy: onRoutinesDataChanged,
  async read(scope, held) {
    const readOn = dayKeyFromDate(new Date());
    const requests = routineRequests(scope);
    // Only the list of today's routines names the service's day.
    const [{ date }, all] = await Promise.all([requests.listToday(), requests.listAll()]);
    const listed = all.filter(({ archived }) => !archived);
    const routines = reuseUnchanged(listed, held?.routines, getItemId);
    discardDraftsOfUnlisted(held?.routines ?? [], routines);
    return { date, readOn, routines, ticks: [] };
  },
});

export const ROUTINES: LibraryKind<RoutinesTodaySnapshot, Routine, CreateRoutinePayload, UpdateRoutinePayload> = {
  resource: routinesResource,
  requests: routineRequests,
  itemsOf: ({ routines }) => routines,
  withItems: (snapshot, routines) => ({ ...snapshot, routines }),
  isArchived: ({ archived }) => archived,
};
