import { recurrenceFrequencySchema } from "@shared/productivity/recurring-tasks";
import { type ReactNode, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { DatePicker } from "../../kit/date-picker/date-picker";
import { ComposeWeekdayRow } from "../../kit/fields/compose-weekday-row";
import { PersonalComposeChipRow } from "../../kit/form-dialog/chip-row";
import { LibraryChipSelect } from "../../kit/library/chip-select";
import { AppSelect } from "../../kit/menus/app-select";
import { normalizeRecurringInterval, REPEAT_INTERVAL_MAX } from "../../tasks/model/recurring-payloads";
import {
  buildRecurringRepeatPresets,
  daysForRepeatUnit,
  formatCustomRepeatSummary,
  isSameRepeat,
  type Repeat,
  repeatUnitOptions,
} from "./repeat";
import "./repeat-fields.css";

export interface ScheduleValues extends Repeat {
  /** The first day as a day key, or "". */
  dueDate: string;
  dueTime: string;
}

interface RepeatFieldsProps {
  values: ScheduleValues;
  daysError: string | undefined;
  onChange: (change: Partial<ScheduleValues>) => void;
}

/** Chips for the repetition and its start, followed by `children`, with more fields for a custom repetition. */
export function RecurringRepeatFields({ children, ...props }: RepeatFieldsProps & { children: ReactNode }) {
  const { values, onChange } = props;
  const { t } = useTranslation();
  const [isCustom, setCustom] = useState(false);
  const presets = buildRecurringRepeatPresets(values.dueDate);
  const active = isCustom ? undefined : presets.find(({ repeat }) => isSameRepeat(repeat, values));

  function choose(id: string) {
    const preset = presets.find((other) => other.id === id);
    setCustom(!preset);
    if (preset) {
      onChange(preset.repeat);
    }
  }
  // Keep the custom fields open if the values match a preset for a moment, for example while typing "14".
  function changeCustom(change: Partial<ScheduleValues>) {
    setCustom(true);
    onChange(change);
  }
  return (
    <>
      <PersonalComposeChipRow>
        <LibraryChipSelect
          icon="repeat"
          ariaLabel={t("Repeat")}
          maxHeight={320}
          options={[
            ...presets.map(({ id, label }) => ({ value: id, label })),
            { value: "custom", label: t("Custom…"), separatorBefore: true },
          ]}
          value={active?.id ?? "custom"}
          label={active?.label ?? formatCustomRepeatSummary(values)}
          onChange={choose}
        />
        <DatePicker
          composeChip
          id="recurring-due-date-chip"
          aria-label={t("Starts on")}
          prefix={t("Starts")}
          placeholder={t("Start date")}
          value={values.dueDate}
          timeValue={values.dueTime}
          onChange={(dueDate, dueTime = dueDate && values.dueTime) => onChange({ dueDate, dueTime })}
          onTimeChange={(dueTime) => onChange({ dueTime })}
        />
        {children}
      </PersonalComposeChipRow>
      {!active && <RecurringCustomRepeatFields {...props} onChange={changeCustom} />}
    </>
  );
}

function RecurringCustomRepeatFields({ values, daysError, onChange }: RepeatFieldsProps) {
  const { t } = useTranslation();
  const { frequency, interval, daysOfWeek, dueDate } = values;
  // Stays empty until the next digit, so that the old number can be deleted first.
  const [isEmptied, setEmptied] = useState(false);
  const changeUnit = (unit: string) => {
    const next = recurrenceFrequencySchema.parse(unit);
    onChange({ frequency: next, daysOfWeek: daysForRepeatUnit(next, daysOfWeek, dueDate) });
  };
  return (
    <fieldset className="custom-repeat" aria-label={t("Custom repeat")}>
      <div className="custom-repeat__every">
        <label htmlFor="recurring-interval">{t("Every")}</label>
        <input
          id="recurring-interval"
          className="ui-input"
          type="number"
          min={1}
          // An existing longer interval must not prevent the form from being saved.
          max={Math.max(REPEAT_INTERVAL_MAX, interval)}
          value={isEmptied ? "" : interval}
          onChange={({ target }) => {
            setEmptied(target.value === "");
            onChange({ interval: normalizeRecurringInterval(target.value) });
          }}
          onBlur={() => setEmptied(false)}
        />
        <AppSelect
          size="sm"
          aria-label={t("Repeat unit")}
          options={repeatUnitOptions(interval)}
          value={frequency}
          onChange={changeUnit}
        />
      </div>
      {frequency === "weekly" && (
        <ComposeWeekdayRow value={daysOfWeek} error={daysError} onChange={(days) => onChange({ daysOfWeek: days })} />
      )}
    </fieldset>
  );
}
