import { useTranslation } from "../../base/i18n";
import { classNames } from "../class-names";
import { addMonths, buildCalendarMonthGrid, type CalendarCell, parseDayKey } from "../dates/days";
import { formatCalendarMonthLabel, formatDayKeyDisplay } from "../dates/format";
import { CALENDAR_WEEKDAY_LABELS, CALENDAR_WEEKDAY_NAMES } from "../dates/names";
import { IconButton } from "../icon-button";
import { useRovingDayFocus } from "./roving-day-focus";

interface DatePickerMonthHeaderProps {
  monthAnchor: Date;
  onMonthChange: (monthAnchor: Date) => void;
}

export function DatePickerMonthHeader({ monthAnchor, onMonthChange }: DatePickerMonthHeaderProps) {
  const { t } = useTranslation();
  return (
    <div className="date-picker__month">
      <span aria-live="polite">{formatCalendarMonthLabel(monthAnchor)}</span>
      <IconButton icon="left" label={t("Previous month")} onClick={() => onMonthChange(addMonths(monthAnchor, -1))} />
      <IconButton icon="right" label={t("Next month")} onClick={() => onMonthChange(addMonths(monthAnchor, 1))} />
    </div>
  );
}

interface DatePickerMonthViewProps extends DatePickerMonthHeaderProps {
  todayKey: string;
  value: string;
  autoFocus: boolean;
  onSelectDay: (dayKey: string) => void;
}

const WEEK_STARTS = [0, 7, 14, 21, 28, 35];

export function DatePickerMonthView({ onSelectDay, ...options }: DatePickerMonthViewProps) {
  const { monthAnchor, todayKey, value } = options;
  const { viewRef, activeDayKey, moveByKey } = useRovingDayFocus(options);
  const cells = buildCalendarMonthGrid(monthAnchor);
  return (
    <div ref={viewRef}>
      <table
        className="date-picker__grid"
        // biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: the days in this table can be selected
        role="grid"
        aria-label={formatCalendarMonthLabel(monthAnchor)}
        onKeyDown={moveByKey}
      >
        <thead>
          <tr>
            {CALENDAR_WEEKDAY_NAMES.map((name, weekday) => (
              <th key={name} scope="col" aria-label={name}>
                {CALENDAR_WEEKDAY_LABELS[weekday]}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {WEEK_STARTS.map((start) => (
            <tr key={start}>
              {cells.slice(start, start + 7).map((cell) => (
                <DatePickerDay
                  key={cell.dayKey}
                  cell={cell}
                  isToday={cell.dayKey === todayKey}
                  isSelected={cell.dayKey === value}
                  isActive={cell.dayKey === activeDayKey}
                  onSelect={onSelectDay}
                />
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}

interface DatePickerDayProps {
  cell: CalendarCell;
  isToday: boolean;
  isSelected: boolean;
  isActive: boolean;
  onSelect: (dayKey: string) => void;
}

const DatePickerDay = ({ cell: { dayKey, inMonth }, isToday, isSelected, isActive, onSelect }: DatePickerDayProps) => (
  // biome-ignore lint/a11y/useAriaPropsSupportedByRole: inside a grid, a cell can be selected
  <td aria-selected={isSelected}>
    <button
      type="button"
      className={classNames(
        "date-picker__day",
        !inMonth && "date-picker__day--outside",
        isToday && "date-picker__day--today",
        isSelected && "date-picker__day--selected",
      )}
      tabIndex={isActive ? 0 : -1}
      aria-label={formatDayKeyDisplay(dayKey)}
      aria-current={isToday ? "date" : undefined}
      onClick={() => onSelect(dayKey)}
    >
      {parseDayKey(dayKey).getDate()}
    </button>
  </td>
);
