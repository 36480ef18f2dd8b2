import { useTranslation } from "../../base/i18n";
import { COMPOSE_DAY_LETTERS, WEEKDAY_LABELS } from "../dates/names";
import { formatDaysOfWeek, toggleWeekday } from "../dates/weekdays";
import { FieldError } from "./field-error";
import "./compose-weekday-row.css";
import "./form-field.css";

interface ComposeWeekdayRowProps {
  /** Days from 0 (Sunday) to 6. */
  value: readonly number[];
  onChange: (days: number[]) => void;
  error?: string | null;
}

export function ComposeWeekdayRow({ value, onChange, error }: ComposeWeekdayRowProps) {
  const { t } = useTranslation();
  return (
    <div className="ui-field">
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset has a layout of its own */}
      <div className="ui-weekdays" role="group" aria-label={t("Scheduled days")}>
        {COMPOSE_DAY_LETTERS.map((letter, day) => (
          <button
            key={WEEKDAY_LABELS[day]}
            type="button"
            className="ui-weekdays__day"
            aria-pressed={value.includes(day)}
            title={WEEKDAY_LABELS[day]}
            onClick={() => onChange(toggleWeekday(value, day))}
          >
            {letter}
          </button>
        ))}
        <span className="ui-weekdays__caption">{formatDaysOfWeek(value)}</span>
      </div>
      <FieldError>{error}</FieldError>
    </div>
  );
}
