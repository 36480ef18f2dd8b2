import type { Task } from "@shared/productivity/tasks";
import { memo } from "react";
import { useTranslation } from "../../../base/i18n";
import { CalendarChip } from "../../../core/calendar/grid/chip";
import { parseDayKey } from "../../../kit/dates/days";
import { JoinMeetingIconButton } from "../../links/meetings/join-buttons";
import { firstJoinableMeetingLink } from "../../links/meetings/model";
import { isTaskOverdue } from "../../model/due-dates";
import { useTaskStoreActions } from "../../store/context";
import { type CalendarColoring, formatDueTime, resolveCalendarEventColors } from "./model";
import { useChipDrag } from "./use-chip-drag";

interface CalendarTaskEventProps extends CalendarColoring {
  task: Task;
  todayKey: string;
  isDragged: boolean;
}

export const CalendarTaskEvent = memo(({ task, todayKey, isDragged, ...coloring }: CalendarTaskEventProps) => {
  const { t } = useTranslation();
  const { openTask } = useTaskStoreActions();
  const time = formatDueTime(task);
  const mark = task.status === "done" ? "done" : isTaskOverdue(task, parseDayKey(todayKey)) ? "overdue" : undefined;
  const markLabel = mark && (mark === "done" ? t("Done") : t("Overdue"));
  return (
    <CalendarChip
      {...useChipDrag(task.id)}
      className={isDragged ? "cal-event--dragging" : undefined}
      title={[markLabel, time, task.title].filter(Boolean).join(" · ")}
      color={resolveCalendarEventColors(task, coloring).chromeColor}
      time={time}
      text={task.title}
      mark={mark}
      taskId={task.id}
      onOpen={() => openTask(task.id)}
    >
      <JoinTaskMeeting task={task} />
    </CalendarChip>
  );
});

export function JoinTaskMeeting({ task }: { task: Task }) {
  const link = firstJoinableMeetingLink(task.meetingLinks);
  return link && <JoinMeetingIconButton url={link.joinUrl} provider={link.provider} />;
}
