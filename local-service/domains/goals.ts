import { goalsApi } from "@shared/api/goals";
import { type GoalStatus, growthGoalSchema } from "@shared/productivity/goals";
import { mayChangeIfSharedWith } from "../access";
import { withIds } from "../ids";
import { archivedAt, nextPosition } from "../listing";
import { Records } from "../records";
import { type Call, type Caller, serve } from "../routes";

export const goals = new Records("goals", growthGoalSchema, {
  missing: "GOAL_NOT_FOUND",
  event: "goals.changed",
  sharingForbidden: "GOAL_VISIBILITY_FORBIDDEN",
  mayChange: mayChangeIfSharedWith,
});

const list = (call: Caller & { query?: { status?: GoalStatus | undefined } }) => ({
  goals: goals.list({ ...call, query: { ...call.query, includeArchived: true } }),
});

function create(call: Call<typeof goalsApi.operations.create>) {
  const body = { ...call.body, milestones: withIds(call.body.milestones) };
  return goals.create(
    { ...call, body },
    {
      progressPercent: 0,
      position: nextPosition(goals.list({ ...call, query: { includeArchived: true } })),
      ...archivedAt(body.status === "archived"),
    },
  );
}

const update = (call: Call<typeof goalsApi.operations.update>) =>
  goals.update(call, archivedAt(call.body.status && call.body.status === "archived"));

export const goalRoutes = serve(goalsApi, {
  list,
  create,
  update,
  delete: goals.delete,
  listByTeam: list,
  createForTeam: create,
  updateForTeam: update,
  deleteForTeam: goals.delete,
});
