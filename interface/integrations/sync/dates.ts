import { formatDateShort, formatDayKeyDisplay, formatMediumDateTime } from "../../kit/dates/format";

const DAY_LENGTH = "2026-01-05".length;

/** A tool's due date is a bare day or a moment. What is neither stays as it is. */
export const formatItemDate = (dueDate: string | null): string => {
  if (!dueDate || dueDate.length === DAY_LENGTH) {
    return formatDayKeyDisplay(dueDate ?? "");
  }
  const moment = new Date(dueDate);
  if (Number.isNaN(moment.getTime())) {
    return dueDate;
  }
  // Midnight stands for the whole day, as it does in tasks.
  return moment.getHours() === 0 && moment.getMinutes() === 0
    ? formatDateShort(dueDate)
    : formatMediumDateTime(dueDate);
};
