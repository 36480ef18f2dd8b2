import type { Goal } from "@shared/productivity/goals";
import type { ProductivityScope } from "../../core/teams/productivity-scope";
import { onGoalsDataChanged } from "../../data/data-events";
import { createResource } from "../../data/resource";
import { reuseUnchanged } from "../../data/reuse-unchanged";
import { getItemId } from "../library/items";
import { discardDraftsOfUnlisted } from "../library/sub-item-drafts";
import { LIBRARY_KEYS, type LibraryKind } from "../library/writes";
import { type CreateGoalPayload, goalRequests, type UpdateGoalPayload } from "./requests";

const isArchived = (goal: Goal) => goal.status === "archived";

/** The goals of a scope, except archived ones. */
export const goalsResource = createResource<ProductivityScope, readonly Goal[]>({
  ...LIBRARY_KEYS,
  initial: [],
  changedBy: onGoalsDataChanged,
  async read(scope, held) {
    const { goals } = await goalRequests(scope).list();
    const listed = goals.filter((goal) => !isArchived(goal));
    discardDraftsOfUnlisted(held ?? [], listed);
    return reuseUnchanged(listed, held, getItemId);
  },
});

export const GOALS: LibraryKind<readonly Goal[], Goal, CreateGoalPayload, UpdateGoalPayload> = {
  resource: goalsResource,
  requests: goalRequests,
  itemsOf: (goals) => goals,
  withItems: (_, goals) => goals,
  isArchived,
};
