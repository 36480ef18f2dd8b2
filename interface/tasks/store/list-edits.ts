import { normalizeChecklistOrder } from "@shared/productivity/checklist";
import type { Task, UpdateTaskRequest } from "@shared/productivity/tasks";
import { readTeamSharingState, replaySharingEdit } from "../../core/teams/sharing/state";
import { replayListEdit } from "../../data/replay-list";

/**
 * Whether a patch has lists that others may have changed. Nobody else knows a new task, for which nothing is expected,
 * but in a team, automations may already have added to it.
 */
export const editsLists = (
  { subtasks, tags, sharedWithUserIds, expected }: UpdateTaskRequest,
  teamId: string | null,
): boolean => (expected === undefined || teamId !== null) && Boolean(subtasks ?? tags ?? sharedWithUserIds);

/** Replaces the lists of a patch, which was made for the task as `seen`, with what they become on the stored task. */
export function replayTaskLists(seen: Task, patch: UpdateTaskRequest, stored: Task): UpdateTaskRequest {
  const { subtasks, tags, sharedWithUserIds } = patch;
  return {
    ...patch,
    ...(subtasks && { subtasks: normalizeChecklistOrder(replayListEdit(seen.subtasks, subtasks, stored.subtasks)) }),
    ...(tags && { tags: replayListEdit(seen.tags, tags, stored.tags) }),
    ...(sharedWithUserIds &&
      replaySharingEdit(
        readTeamSharingState(seen),
        readTeamSharingState({ ...seen, ...patch }),
        readTeamSharingState(stored),
      )),
  };
}
