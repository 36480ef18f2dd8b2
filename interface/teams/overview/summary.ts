import type { Task } from "@shared/productivity/tasks";
import { t } from "../../base/i18n";
import { formatMemberCount } from "../../core/teams/members/display";
import { daysBetween } from "../../kit/dates/days";
import { TASK_PRIORITIES } from "../../tasks/model/constants";
import { type DueLabel, formatDueDisplay } from "../../tasks/model/due-label";

const UP_NEXT_LIMIT = 5;

export function formatTeamOverviewSubtitle(
  description: string | null,
  memberCount: number,
  onlineCount: number,
): string {
  const people = t("{{members}}, {{online}} online now.", {
    members: formatMemberCount(memberCount),
    online: onlineCount,
  });
  const about = description?.trim();
  return about ? `${about}${/[.!?]$/.test(about) ? "" : "."} ${people}` : people;
}

const isOpen = ({ status }: Task) => status !== "done";

/** Ignores overdue tasks: only today and later days count. */
export function formatNextDueLabel(tasks: readonly Task[], now = new Date()): string | null {
  const days = tasks
    .filter(isOpen)
    .flatMap(({ dueDate }) => (dueDate ? daysBetween(now, new Date(dueDate)) : []))
    .reduce((nearest, ahead) => (ahead >= 0 ? Math.min(nearest, ahead) : nearest), Number.POSITIVE_INFINITY);
  if (days === Number.POSITIVE_INFINITY) {
    return null;
  }
  if (days > 1) {
    return t("In {{days}} days", { days });
  }
  return days === 0 ? t("Today") : t("Tomorrow");
}

export const selectUpNextTasks = (tasks: readonly Task[]): Task[] =>
  tasks
    .filter(isOpen)
    .map((task) => ({
      task,
      due: task.dueDate ? Date.parse(task.dueDate) : Number.MAX_SAFE_INTEGER,
      rank: TASK_PRIORITIES[task.priority].rank,
    }))
    .sort((a, b) => a.due - b.due || a.rank - b.rank || a.task.title.localeCompare(b.task.title))
    .slice(0, UP_NEXT_LIMIT)
    .map(({ task }) => task);

export function formatUpNextDueLabel(dueDate: Task["dueDate"], now = new Date()): Pick<DueLabel, "text" | "tone"> {
  const { text, tone } = formatDueDisplay(dueDate, now, { inSentence: true });
  const worded = {
    today: t("Due today"),
    tomorrow: t("Due tomorrow"),
    overdue: text,
    default: t("Due {{when}}", { when: text ?? "" }),
  };
  return { text: text && worded[tone], tone };
}
