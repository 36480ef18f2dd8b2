import { formatDateShort, formatDayKeyDisplay, formatMediumDateTime } from "../../kit/dates/format";

const DAY_LENGTH = "2026-01-05".length;

/** Formats a due date, which may have a time. Any other text stays as it is. */
export const formatItemDate = (dueDate: string | null): string => {
  if (!dueDate || dueDate.length === DAY_LENGTH) {
    return dueDate ? formatDayKeyDisplay(dueDate) || dueDate : "";
  }
  const moment = new Date(dueDate);
  if (Number.isNaN(moment.getTime())) {
    return dueDate;
  }
  // Midnight means that there is no time, as in tasks.
  return moment.getHours() === 0 && moment.getMinutes() === 0
    ? formatDateShort(dueDate)
    : formatMediumDateTime(dueDate);
};
