import type { ComponentProps, ReactNode } from "react";
import { useTranslation } from "../../../base/i18n";
import { classNames } from "../../../kit/class-names";
import { WEEKDAY_LABELS } from "../../../kit/dates/names";
import { useTodayKey } from "../../../kit/dates/use-today-key";
import { buildGridDays, type CalendarGridDay, formatCalendarHourLabel, type GridMode } from "./days";
import "./frame.css";

/** The content and event handlers of a day's cell or an hour's row. */
export interface CalendarPlace extends ComponentProps<"div"> {
  /** Shown in the header of a cell, or at the end of a row. */
  action?: ReactNode;
}

interface CalendarGridFrameProps {
  mode: GridMode;
  anchor: Date;
  /** Renders the day's number, in the cell of a month or in the column header of a week. */
  renderNumber: (day: CalendarGridDay) => ReactNode;
  placeOf: (day: CalendarGridDay, index: number) => CalendarPlace;
}

const dayMarks = (base: string, day: CalendarGridDay | undefined) =>
  classNames(base, day?.isToday && `${base}--today`, day?.isPast && `${base}--past`);

export function CalendarGridFrame({ mode, anchor, renderNumber, placeOf }: CalendarGridFrameProps) {
  const days = buildGridDays(mode, anchor, useTodayKey());
  return (
    <div className={`cal cal--${mode}`}>
      <div className="cal__head" aria-hidden={mode === "month"}>
        {WEEKDAY_LABELS.map((name, index) => {
          const day = mode === "week" ? days[index] : undefined;
          return (
            <div key={name} className={dayMarks("cal__dow", day)}>
              {name}
              {day && renderNumber(day)}
            </div>
          );
        })}
      </div>
      <div className="cal__grid">
        {days.map((day, index) => {
          const { action, children, className, ...place } = placeOf(day, index);
          return (
            <div
              key={day.dateKey}
              {...place}
              className={classNames(dayMarks("cal-cell", day), !day.inMonth && "cal-cell--outside", className)}
              data-day={day.dateKey}
            >
              <div className="cal-cell__head">
                {mode === "month" && renderNumber(day)}
                {action}
              </div>
              <div className="cal-cell__body">{children}</div>
            </div>
          );
        })}
      </div>
    </div>
  );
}

interface CalendarAgendaFrameProps {
  /** If undefined, there is no row for all-day entries. */
  allDay: CalendarPlace | undefined;
  hours: readonly number[];
  placeOf: (hour: number) => CalendarPlace;
}

export function CalendarAgendaFrame({ allDay, hours, placeOf }: CalendarAgendaFrameProps) {
  const { t } = useTranslation();
  return (
    <div className="cal cal--day">
      {allDay && <AgendaRow label={t("All day")} {...allDay} />}
      {hours.map((hour) => (
        <AgendaRow key={hour} label={formatCalendarHourLabel(hour)} data-hour={hour} {...placeOf(hour)} />
      ))}
    </div>
  );
}

const AgendaRow = ({ label, action, children, className, ...place }: CalendarPlace & { label: string }) => (
  <div className="cal-row">
    <span className="cal-row__label">{label}</span>
    <div {...place} className={classNames("cal-row__slot", className)}>
      <div className="cal-row__body">{children}</div>
      {action}
    </div>
  </div>
);
