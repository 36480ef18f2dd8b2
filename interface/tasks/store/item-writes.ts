import { AuthError, normalizeAuthIpcError } from "@shared/errors/auth-error";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { ATTACHMENT_UPLOAD_CANCELLED_CODE } from "@shared/files/transfer";
import { msg } from "@shared/i18n/msg";
import { externalAttachmentProviderLabel } from "@shared/productivity/task-links";
import type { Task } from "@shared/productivity/tasks";
import { resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import {
  ATTACHMENT_NOT_SAVED_MESSAGE,
  isTaskAttachmentTooLarge,
  resolveAttachmentUploadErrorMessage,
  taskAttachmentTooLargeMessage,
} from "../../core/attachments/upload-errors";
import { toFailure } from "../../data/failure-result";
import { makeOnce } from "../../data/lost-answers";
import { withTaskEcho } from "../../data/task-echoes";
import { buildDriveLinkRequest } from "../../integrations/cloud/drive-link-request";
import type { TaskItemWrites, TaskLinkResult } from "./context";
import type { TaskStoreHost } from "./host";
import { forgetImportedTask } from "./imported-tasks";
import { commitTaskListChange } from "./list-caches";
import { changeTask, takeAnswer } from "./list-changes";
import { showEdits, type TaskEdit } from "./pending-changes";
import { buildOptimisticAttachment, buildOptimisticComment } from "./placeholders";
import { withTaskSyncGuard } from "./sync-guard";
import { isPersistedTaskId, resolveTaskId } from "./task-ids";
import type { TaskLookup } from "./task-lookup";
import { enqueueTaskWrite } from "./task-turns";

type ItemField = "comments" | "attachments" | "driveLinks" | "githubLinks" | "figmaLinks" | "meetingLinks";
type Send = (taskId: string, teamId: string | null) => Promise<Task>;

const without =
  (field: ItemField, itemId: string): TaskEdit =>
  (task) => ({ ...task, [field]: task[field].filter(({ id }) => id !== itemId) });

/**
 * How often the user pressed "Cancel". Needed because the main process also cancels an upload when another one starts.
 */
let cancellations = 0;

export function createTaskItemWrites(host: TaskStoreHost, lookup: TaskLookup): TaskItemWrites {
  async function sendAndTake(id: string, teamId: string | null, field: ItemField, send: Send) {
    forgetImportedTask(id);
    const answer = await withTaskEcho(teamId, send(id, teamId));
    commitTaskListChange(changeTask(answer.id, takeAnswer(answer, [field])));
    return answer;
  }

  /** Sends a write after the task's earlier ones. `edit` is shown until the answer arrives. */
  function write(taskId: string, field: ItemField, send: Send, edit?: TaskEdit): Promise<Task> {
    const teamId = lookup.teamOf(taskId);
    const takeAway = edit && showEdits(new Map([[taskId, edit]]));
    return enqueueTaskWrite(taskId, (id) => sendAndTake(id, teamId, field, send).finally(takeAway));
  }

  const remove = (taskId: string, field: ItemField, itemId: string, send: Send) =>
    write(taskId, field, send, without(field, itemId));

  async function addLink(adding: Promise<Task>, message: string, fallback: string): Promise<TaskLinkResult> {
    const { toast } = host();
    try {
      const task = await adding;
      toast.success(message);
      return { ok: true, task };
    } catch (failure) {
      return toFailure(failure, fallback);
    }
  }

  /** If somebody else has already removed the link, it stays away and the user is told. */
  async function removeLink(taskId: string, field: ItemField, linkId: string, told: LinkRemoval, send: Send) {
    const { toast } = host();
    try {
      const task = await remove(taskId, field, linkId, send);
      toast.success(told.message);
      return task;
    } catch (failure) {
      if (normalizeAuthIpcError(failure).code !== told.goneCode) {
        throw failure;
      }
      commitTaskListChange(changeTask(taskId, without(field, linkId)));
      toast.error(t(getUserErrorMessage(told.goneCode)));
      return undefined;
    }
  }

  function requireTeam(taskId: string): string {
    const teamId = lookup.teamOf(taskId);
    if (!teamId) {
      throw new Error("Team context is required.");
    }
    return teamId;
  }

  return {
    addComment(taskId, text) {
      const { user, list } = host();
      const comment = buildOptimisticComment(text, user);
      const send: Send = (id, team) =>
        makeOnce({
          key: `${id}:${text}`,
          known: lookup.findConfirmed(id)?.comments ?? [],
          send: () =>
            team ? window.tasks.addCommentForTeam(team, id, { text }) : window.tasks.addComment(id, { text }),
          async findMade(isNew) {
            const task = await window.tasks.get(id);
            const isMade = task.comments.some(
              (made) => made.text === text && made.authorId === user?.id && isNew(made),
            );
            return isMade ? task : undefined;
          },
        });
      // Without the guard, a refresh could bring the new comment while its placeholder is still shown.
      return withTaskSyncGuard(list.syncGuard, () =>
        write(taskId, "comments", send, (task) => ({ ...task, comments: [...task.comments, comment] })),
      );
    },
    deleteComment: (taskId, commentId) =>
      remove(taskId, "comments", commentId, (id, team) =>
        team ? window.tasks.deleteCommentForTeam(team, id, commentId) : window.tasks.deleteComment(id, commentId),
      ),

    // Not queued with the task's other writes, because a large file would hold them up.
    async uploadAttachment(taskId, file) {
      const { toast } = host();
      if (isTaskAttachmentTooLarge(file)) {
        const message = taskAttachmentTooLargeMessage(file);
        toast.error(message);
        throw new AuthError(message, "ATTACHMENT_TOO_LARGE");
      }
      const cancellationsBefore = cancellations;
      const placeholder = buildOptimisticAttachment(file);
      const takeAway = showEdits(
        new Map([[taskId, (task) => ({ ...task, attachments: [...task.attachments, placeholder] })]]),
      );
      try {
        const teamId = lookup.teamOf(taskId);
        const storedId = resolveTaskId(taskId);
        // A new task has to exist first.
        const ownerId = isPersistedTaskId(storedId) ? storedId : await enqueueTaskWrite(taskId, async (id) => id);
        const task = await sendAndTake(ownerId, teamId, "attachments", (id, team) =>
          team ? window.tasks.uploadAttachmentForTeam(team, id, file) : window.tasks.uploadAttachment(id, file),
        );
        toast.success(t("Attachment added"));
        return task;
      } catch (failure) {
        if (normalizeAuthIpcError(failure).code !== ATTACHMENT_UPLOAD_CANCELLED_CODE) {
          toast.error(resolveAttachmentUploadErrorMessage(file, failure));
        } else if (cancellations === cancellationsBefore) {
          toast.error(t(ATTACHMENT_NOT_SAVED_MESSAGE));
        }
        throw failure;
      } finally {
        takeAway();
      }
    },
    async cancelAttachmentUpload() {
      cancellations += 1;
      await window.tasks.cancelAttachmentUpload();
    },
    deleteAttachment: (taskId, itemId) =>
      remove(taskId, "attachments", itemId, (id, team) =>
        team ? window.tasks.deleteAttachmentForTeam(team, id, itemId) : window.tasks.deleteAttachment(id, itemId),
      ),
    downloadAttachment: (url, filename) => window.tasks.downloadAttachment(url, filename),

    async linkDriveFile(taskId, kind, file, connectionId) {
      const { toast } = host();
      const team = requireTeam(taskId);
      const request = buildDriveLinkRequest(kind, file, connectionId);
      try {
        const task = await write(taskId, "driveLinks", (id) =>
          window.integrations.linkDriveFileToTask(team, id, request),
        );
        toast.success(`${externalAttachmentProviderLabel(kind)} file linked`);
        return task;
      } catch (failure) {
        toast.error(resolveErrorMessage(failure));
        throw failure;
      }
    },
    async unlinkDriveFile(taskId, link) {
      const { toast } = host();
      const team = requireTeam(taskId);
      const task = await remove(taskId, "driveLinks", link.id, (id) =>
        window.integrations.unlinkDriveFileFromTask(team, id, link.id),
      );
      toast.success(t("Drive link removed"));
      return task;
    },

    async linkGithubItem(taskId, request) {
      const team = requireTeam(taskId);
      const adding = write(taskId, "githubLinks", (id) => window.githubIntegration.linkToTask(team, id, request));
      return addLink(adding, t("GitHub item linked"), msg("Could not link this GitHub item"));
    },
    async unlinkGithubItem(taskId, link) {
      const { toast } = host();
      const team = requireTeam(taskId);
      try {
        const task = await remove(taskId, "githubLinks", link.id, (id) =>
          window.githubIntegration.unlinkFromTask(team, id, link.id),
        );
        toast.success(t("GitHub link removed"));
        return task;
      } catch (failure) {
        toast.error(resolveErrorMessage(failure, "Could not remove this GitHub link"));
        throw failure;
      }
    },

    addMeetingLink(taskId, url) {
      const adding = write(taskId, "meetingLinks", (id, team) =>
        team ? window.tasks.addTeamMeetingLink(team, id, { url }) : window.tasks.addMeetingLink(id, { url }),
      );
      return addLink(adding, t("Meeting link added"), msg("Could not add this meeting link"));
    },
    removeMeetingLink(taskId, link) {
      const told = { message: t("Meeting link removed"), goneCode: "MEETING_LINK_NOT_FOUND" };
      return removeLink(taskId, "meetingLinks", link.id, told, (id, team) =>
        team ? window.tasks.removeTeamMeetingLink(team, id, link.id) : window.tasks.removeMeetingLink(id, link.id),
      );
    },
    createMeeting(taskId, request) {
      const adding = write(taskId, "meetingLinks", (id, team) =>
        team ? window.tasks.createTeamMeeting(team, id, request) : window.tasks.createMeeting(id, request),
      );
      return addLink(adding, t("Meeting created"), msg("Couldn't create the meeting. Try again."));
    },

    addFigmaLink(taskId, request) {
      const adding = write(taskId, "figmaLinks", (id, team) =>
        team ? window.figma.addTeamTaskLink(team, id, request) : window.figma.addTaskLink(id, request),
      );
      return addLink(adding, t("Figma link added"), msg("Could not add this Figma link"));
    },
    removeFigmaLink(taskId, link) {
      const told = { message: t("Figma link removed"), goneCode: "FIGMA_LINK_NOT_FOUND" };
      return removeLink(taskId, "figmaLinks", link.id, told, (id, team) =>
        team ? window.figma.removeTeamTaskLink(team, id, link.id) : window.figma.removeTaskLink(id, link.id),
      );
    },
  };
}

interface LinkRemoval {
  message: string;
  goneCode: string;
}
