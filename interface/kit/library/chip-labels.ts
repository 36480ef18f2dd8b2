import { t } from "../../base/i18n";
import { formatDayKeyDisplay } from "../dates/format";
import { formatTimeValueDisplay } from "../time-picker/time-value";

/** "Mar 5, 2026 9:30 AM" */
export const composeChipDateLabel = (dueDate: string, dueTime: string): string =>
  formatDayKeyDisplay(dueDate)
    ? [formatDayKeyDisplay(dueDate), formatTimeValueDisplay(dueTime)].filter(Boolean).join(" ")
    : t("Date");

export const composeChipTimeLabel = (timeValue: string, emptyLabel = "Time"): string =>
  formatTimeValueDisplay(timeValue) || emptyLabel;

export const composeChipSelectLabel = (valueLabel: string | null | undefined, emptyLabel: string): string =>
  valueLabel?.trim() || emptyLabel;
