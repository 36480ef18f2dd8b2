import type { Goal } from "@shared/productivity/goals";
import { PERSONAL_ACCENT_COLORS } from "../../kit/colors/color";
import { replayField } from "../../kit/fields/forms";
import { duplicateTitle } from "../../kit/library/duplicate-title";
import { createdText, editedText, type ItemEdit, type ItemValues, itemValuesOf } from "../library/item-form";
import { editableLines } from "../library/steps-field";
import { replayLines, type SubItemLine, sortByOrder, subItemLines } from "../library/sub-items";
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

export const buildGoalUpdatePayload = (
  stored: Goal,
  { values, changed, steps }: ItemEdit<GoalValues>,
): UpdateGoalPayload => ({
  ...editedText(changed),
  ...("color" in changed && { color: values.color }),
  ...("targetDate" in changed && { targetDate: targetDateToIsoOrNull(values.targetDate) }),
  ...("milestones" in changed &&
    editedMilestones(stored, replayField(steps, "milestones", replayLines, sortByOrder(stored.milestones)))),
});

function editedMilestones({ milestones, progressPercent }: Goal, lines: readonly SubItemLine[]) {
  const patch = milestonesPatch(mergeMilestoneTitles(milestones, lines), progressPercent);
  const hadAllDone = countDoneMilestones(milestones) === milestones.length;
  // A reopened goal keeps its ticked milestones. Without this, a milestone's new title would complete it again.
  return hadAllDone ? { ...patch, progressPercent: Math.min(patch.progressPercent, progressPercent) } : patch;
}

export const buildDuplicateGoalPayload = (goal: Goal): CreateGoalPayload => ({
  status: "active",
  title: duplicateTitle(goal.title),
  description: goal.description,
  targetDate: goal.targetDate,
  color: goal.color,
  milestones: sortByOrder(goal.milestones).map(({ title }, order) => ({ title, done: false, order })),
});
