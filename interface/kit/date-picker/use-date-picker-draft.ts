import { addDays, dayKeyFromDate } from "../dates/days";
import { formatDayKeyDisplay } from "../dates/format";
import { parseFlexibleDate } from "../dates/parse";
import { useTypedDraft } from "../fields/typed-draft";

/** A day key, "" for "no date", or null if the text can't be read. */
export function parseTypedDayKey(raw: string, looksBack?: boolean): string | null {
  const text = raw.trim();
  const now = new Date();
  switch (text.toLowerCase()) {
    case "":
      return "";
    case "today":
      return dayKeyFromDate(now);
    case "tomorrow":
      return dayKeyFromDate(addDays(now, 1));
    default:
      return parseFlexibleDate(text, looksBack);
  }
}

/** The text of a date field. The date is reported when the user has finished typing. */
export function useDatePickerDraft(
  value: string,
  onChange: (dayKey: string) => void,
  onTimeChange?: (time: string) => void,
  valueLabel = formatDayKeyDisplay(value),
  looksBack?: boolean,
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
  const typed = useTypedDraft(valueLabel, (text) => parseTypedDayKey(text, looksBack), report);
  return {
    ...typed,
    commitValue(dayKey: string) {
      typed.endEditing();
      report(dayKey);
    },
  };
}
