/*
 * Serves routines, the list of those planned for today, and the completions that users record for
 * them. The same functions handle personal and team routes. Completions are separate records that
 * point to their routine by id, and they use the same event name as routines, so a listener to
 * that event hears about both.
 */
import { routinesApi } from "@shared/api/routines";
import { routineCompletionSchema, routineSchema } from "@shared/productivity/routines";
import { mayChangeIfSharedWith } from "../access";
import { dayOf, weekdayOf } from "../day-keys";
import { withIds } from "../ids";
import { archivedAt, nextPosition } from "../listing";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Call, type Caller, serve } from "../routes";

export const routines = new Records("routines", routineSchema, {
  missing: "ROUTINE_NOT_FOUND",
  event: "routines.changed",
  sharingForbidden: "ROUTINE_VISIBILITY_FORBIDDEN",
  mayChange: mayChangeIfSharedWith,
});

const completions = new Records("routine-completions", routineCompletionSchema, {
  missing: "NOT_FOUND",
  event: "routines.changed",
});

const list = (call: Caller) => ({ routines: routines.list(call) });

function listToday(call: Caller) {
  // The day is worked out for this user, and both the weekday filter and the returned date use it,
  // so the two can't disagree.
  const date = dayOf(call.user);
  return { routines: routines.list(call, ({ daysOfWeek }) => daysOfWeek.includes(weekdayOf(date))), date };
}

export function createRoutine(call: Call<typeof routinesApi.operations.create>) {
  // Steps need ids, because a completion names the steps that were done by id.
  const body = { ...call.body, steps: withIds(call.body.steps) };
  return routines.create(
    { ...call, body },
    { archived: false, position: nextPosition(routines.list({ ...call, query: { includeArchived: true } })) },
  );
}

const update = (call: Call<typeof routinesApi.operations.update>) =>
  routines.update(call, archivedAt(call.body.archived));

function complete(call: Call<typeof routinesApi.operations.complete>) {
  const { service, user, body } = call;
  const { team, record: routine } = routines.reach(call);
  const steps = routine.steps.map(({ id }) => id);
  // One unknown step refuses the whole request before anything is stored.
  if (body.stepsCompleted.some((step) => !steps.includes(step))) {
    return refuse(404, "ROUTINE_STEP_NOT_FOUND");
  }
  // Neither order nor repeats matter: with steps a, b and c, the list c, a, b, a is complete,
  // while a, b is not. A routine without steps counts as completed even with an empty list.
  const completed = steps.every((step) => body.stepsCompleted.includes(step));
  const draft = { ...body, completed, routineId: routine.id, completedAt: new Date().toISOString() };
  // The completion belongs to the user who did the routine, who needn't be the routine's owner,
  // but it stays in the routine's team.
  return completions.insert(service, { owner: user.id, team }, draft);
}

function removeCompletion(call: Call<typeof routinesApi.operations.removeCompletion>) {
  // Getting the routine first makes sure that the user can reach it at all.
  const { id } = routines.get(call);
  const row = completions.find(call.service, call.path.completionId);
  // A missing completion, one of another user and one of another routine get the same answer. For
  // a missing row the owner is undefined, so the check stops before it reads the record.
  if (row?.owner !== call.user.id || row.record.routineId !== id) {
    return refuse(404, "NOT_FOUND");
  }
  completions.remove(call.service, row);
  return { message: "Completion removed" };
}

export const routineRoutes = serve(routinesApi, {
  list,
  listToday,
  create: createRoutine,
  update,
  delete: routines.delete,
  complete,
  removeCompletion,
  listByTeam: list,
  listTodayForTeam: listToday,
  createForTeam: createRoutine,
  updateForTeam: update,
  deleteForTeam: routines.delete,
  completeForTeam: complete,
  removeCompletionForTeam: removeCompletion,
});
