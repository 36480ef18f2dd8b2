import type { Goal } from "@shared/productivity/goals";
import { PERSONAL_ACCENT_COLORS } from "../../kit/colors/color";
import { duplicateTitle } from "../../kit/library/duplicate-title";
import { createdText, editedText, type ItemValues, itemValuesOf } from "../library/item-form";
import { editableLines } from "../library/steps-field";
import { type SubItemLine, sortByOrder, subItemLines } from "../library/sub-items";
import type { CreateGoalPayload, UpdateGoalPayload } from "./requests";
import {
  countDoneMilestones,
  isoToDateInput,
  mergeMilestoneTitles,
  milestonesPatch,
  targetDateToIso,
  targetDateToIsoOrNull,
} from "./rules";

interface GoalValues extends ItemValues {
  color: string;
  /** A day key, or "". */
  targetDate: string;
  /** Only used for editing. */
  milestones: SubItemLine[];
  /** These two are only used for creating. */
  milestoneTitle: string;
  focusThisMonth: boolean;
}

export const goalValuesOf = (goal: Goal | null): GoalValues => ({
  ...itemValuesOf(goal),
  color: goal?.color ?? PERSONAL_ACCENT_COLORS[1],
  targetDate: isoToDateInput(goal?.targetDate),
  milestones: editableLines(subItemLines(goal?.milestones ?? [])),
  milestoneTitle: "",
  focusThisMonth: false,
});

export function buildGoalCreatePayload(values: GoalValues): CreateGoalPayload {
  const targetDate = targetDateToIso(values.targetDate);
  const milestone = values.milestoneTitle.trim();
  return {
    ...createdText(values),
    status: "active",
    color: values.color,
    ...(targetDate && { targetDate }),
    ...(milestone && { milestones: [{ title: milestone, done: false, order: 0 }] }),
  };
}

/** `stored` is the goal as it is now. It contains the state of the milestones. */
export function buildGoalUpdatePayload(values: GoalValues, stored: Goal): UpdateGoalPayload {
  const patch = milestonesPatch(mergeMilestoneTitles(stored.milestones, values.milestones), stored.progressPercent);
  const hadAllDone = countDoneMilestones(stored.milestones) === stored.milestones.length;
  return {
    ...editedText(values),
    color: values.color,
    targetDate: targetDateToIsoOrNull(values.targetDate),
    ...patch,
    // A reopened goal keeps its ticked milestones. Without this, a new title would complete it again.
    ...(hadAllDone && { progressPercent: Math.min(patch.progressPercent, stored.progressPercent) }),
  };
}

export const buildDuplicateGoalPayload = (goal: Goal): CreateGoalPayload => ({
  status: "active",
  title: duplicateTitle(goal.title),
  description: goal.description,
  targetDate: goal.targetDate,
  color: goal.color,
  milestones: sortByOrder(goal.milestones).map(({ title }, order) => ({ title, done: false, order })),
});
