import { useState } from "react";
import { flushSync } from "react-dom";
import { useTranslation } from "../../base/i18n";
import { LibraryChipSelect } from "../../kit/library/chip-select";
import { TimePicker } from "../../kit/time-picker/time-picker";
import { formatTimeValueDisplay } from "../../kit/time-picker/time-value";

const HABIT_REMINDER_PRESETS = ["07:00", "08:00", "12:00", "18:00", "21:00"];
const HABIT_REMINDER_CUSTOM = "custom";

const isHabitReminderCustomValue = (value: string) => value !== "" && !HABIT_REMINDER_PRESETS.includes(value);

interface HabitReminderSelectProps {
  /** The id of the field for a custom time. */
  id: string;
  /** "HH:mm", or "" for no reminder. */
  value: string;
  onChange: (value: string) => void;
}

export function HabitReminderSelect({ id, value, onChange }: HabitReminderSelectProps) {
  const { t } = useTranslation();
  const [customMode, setCustomMode] = useState(isHabitReminderCustomValue(value));
  const isCustom = customMode || isHabitReminderCustomValue(value);
  const options = [
    { value: "", label: t("No reminder") },
    ...HABIT_REMINDER_PRESETS.map((time) => ({ value: time, label: formatTimeValueDisplay(time) })),
    { value: HABIT_REMINDER_CUSTOM, label: (isCustom && formatTimeValueDisplay(value)) || t("Custom time…") },
  ];
  const choose = (option: string) => {
    if (option === HABIT_REMINDER_CUSTOM) {
      flushSync(() => setCustomMode(true));
      document.getElementById(id)?.focus();
    } else {
      setCustomMode(false);
      onChange(option);
    }
  };
  return (
    <>
      <LibraryChipSelect
        icon="bell"
        ariaLabel={t("Reminder")}
        options={options}
        value={isCustom ? HABIT_REMINDER_CUSTOM : value}
        unsetLabel={value || isCustom ? undefined : t("Reminder")}
        onChange={choose}
      />
      {isCustom && (
        <TimePicker
          id={id}
          triggerClassName="ui-chip ui-chip--filter"
          placeholder={t("Pick a time")}
          aria-label={t("Custom reminder time")}
          value={value}
          onChange={onChange}
        />
      )}
    </>
  );
}
