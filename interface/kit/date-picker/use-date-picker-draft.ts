import { addDays, dayKeyFromDate } from "../dates/days";
import { formatDayKeyDisplay } from "../dates/format";
import { parseFlexibleDate } from "../dates/parse";
import { useTypedDraft } from "../fields/typed-draft";

/** A day key, "" for "no date", or null if the text can't be read. */
export function parseTypedDayKey(raw: string, now = new Date()): string | null {
  const text = raw.trim();
  switch (text.toLowerCase()) {
    case "":
      return "";
    case "today":
      return dayKeyFromDate(now);
    case "tomorrow":
      return dayKeyFromDate(addDays(now, 1));
    default:
      return parseFlexibleDate(text);
  }
}

/** The text of a date field. The date is reported when the user has finished typing. */
export function useDatePickerDraft(
  value: string,
  onChange: (dayKey: string) => void,
  onTimeChange?: (time: string) => void,
  valueLabel = formatDayKeyDisplay(value),
) {
  const report = (dayKey: string) => {
    if (dayKey !== value) {
      onChange(dayKey);
      // Without a date there is no time either.
      if (!dayKey) {
        onTimeChange?.("");
      }
    }
  };
  const typed = useTypedDraft(valueLabel, parseTypedDayKey, report);
  return {
    ...typed,
    commitValue(dayKey: string) {
      typed.endEditing();
      report(dayKey);
    },
  };
}
