import { shortenText } from "@shared/common/cut-text";
import { summarizeMeetingLinks } from "@shared/integrations/meetings";
import { buildChecklistListPreview } from "@shared/productivity/checklist";
import type { Task } from "@shared/productivity/tasks";
import type { TeamMember } from "@shared/teams/members";
import { t } from "../../base/i18n";
import { formatRestrictedSharingLabel } from "../../core/teams/sharing/restricted-label";
import { summarizeGithubLinks } from "../../integrations/github/display";
import { hexAlpha } from "../../kit/colors/color";
import type { AssigneeOption } from "./assignees";
import { resolveTaskCalendarSource, stripImportSourceFromDescription } from "./calendar-source";
import { resolveTaskCategoryDisplay, type TaskCategoryDisplay } from "./categories";
import { TASK_PRIORITIES, TASK_STATUSES } from "./constants";
import { isDueSoon } from "./due-dates";
import { formatDueDisplay } from "./due-label";
import { effectiveTaskVisibility, isTaskOwner } from "./permissions";
import type { TaskDueTone } from "./row-rules";

/** Only defined for a team's lists. */
export interface TaskDisplayContext {
  showAssignee?: boolean;
  teamMembers: readonly TeamMember[];
  currentUserId: string | null | undefined;
}

export type TaskDisplay = ReturnType<typeof toTaskDisplay>;

/** What rows and cards show of a task. Long lists only call this for visible rows. */
export function toTaskDisplay(
  task: Task,
  assigneeOptions: readonly AssigneeOption[],
  now: Date,
  categories: readonly TaskCategoryDisplay[],
  displayContext?: TaskDisplayContext,
) {
  const priority = TASK_PRIORITIES[task.priority];
  const status = TASK_STATUSES[task.status];
  const category = resolveTaskCategoryDisplay(task, categories);
  const assignee = assigneeOptions.find((option) => option.id === task.assigneeId);
  const due = formatDueDisplay(task.dueDate, now);
  const dueTone: TaskDueTone = due.tone === "default" && isDueSoon(task, now) ? "soon" : due.tone;
  const checklist = buildChecklistListPreview(task.subtasks);
  const descriptionPreview = previewDescription(stripImportSourceFromDescription(task.description));
  const done = task.status === "done";
  return {
    id: task.id,
    title: task.title,
    priority: task.priority,
    priorityLabel: priority.label,
    priorityColor: priority.color,
    statusLabel: status.label,
    statusColor: status.color,
    statusBg: hexAlpha(status.color, 0.14),
    categoryName: category.name,
    catColor: category.color,
    catBg: hexAlpha(category.color, 0.12),
    avatarInitials: assignee?.initials ?? "",
    avatarBg: assignee?.color ?? "",
    avatarUrl: assignee?.avatarUrl,
    hasAssignee: Boolean(displayContext?.showAssignee && assignee),
    dueDisplay: due.text,
    dueTitle: due.title,
    dueTone,
    tags: task.tags,
    hasSub: checklist.hasChecklist,
    subText: `${checklist.done}/${checklist.total}`,
    subPct: `${checklist.progressPercent}%`,
    checklistPreview: checklist,
    hasComments: task.comments.length > 0,
    commentCount: task.comments.length,
    hasAttach: task.attachments.length > 0,
    attachCount: task.attachments.length,
    done,
    checkMark: done ? "✓" : "",
    checkBg: done ? status.color : "transparent",
    checkBorder: done ? status.color : "var(--color-border-hover)",
    descriptionPreview,
    hasDescription: descriptionPreview !== null,
    visibilityBadge: task.teamId && displayContext ? formatVisibilityBadge(task, displayContext) : null,
    calendarSource: resolveTaskCalendarSource(task),
    githubSummary: summarizeGithubLinks(task.githubLinks),
    meetingSummary: summarizeMeetingLinks(task.meetingLinks),
  };
}

/** The first line, or null if there is no text. */
export function previewDescription(text: string | null | undefined, max = 120): string | null {
  const [line] = text?.trim().split(/\r?\n/, 1) ?? [];
  return line ? shortenText(line, max) : null;
}

function formatVisibilityBadge(task: Task, { teamMembers, currentUserId }: TaskDisplayContext): string | null {
  const mine = isTaskOwner(task, currentUserId);
  switch (effectiveTaskVisibility(task)) {
    case "private":
      return mine ? "Private" : null;
    case "restricted":
      return mine
        ? `Shared · ${formatRestrictedSharingLabel(task.sharedWithUserIds ?? [], teamMembers)}`
        : t("Shared with you");
    case "public": {
      const creator = teamMembers.find((member) => member.userId === task.userId);
      return mine ? null : `By ${creator?.user?.username ?? t("Team member")}`;
    }
  }
}
