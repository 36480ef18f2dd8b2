import type { ComponentProps, KeyboardEvent, ReactNode } from "react";
import { useTranslation } from "../../../base/i18n";
import { classNames } from "../../../kit/class-names";
import { resolveGridKeyTarget, resolveInitialFocusDayKey } from "../../../kit/date-picker/roving-day-focus";
import { startOfMonth } from "../../../kit/dates/days";
import { formatCalendarMonthLabel } from "../../../kit/dates/format";
import { WEEKDAY_LABELS } from "../../../kit/dates/names";
import { useTodayKey } from "../../../kit/dates/use-today-key";
import { useOneTabStop } from "../../../kit/one-tab-stop";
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

const WEEK_STARTS = { week: [0], month: [0, 7, 14, 21, 28, 35] };

export function CalendarGridFrame({ mode, anchor, renderNumber, placeOf }: CalendarGridFrameProps) {
  const days = buildGridDays(mode, anchor, useTodayKey());
  const isMonth = mode === "month";
  const renderCell = (day: CalendarGridDay, index: number) => {
    const { action, children, className, ...place } = placeOf(day, index);
    return (
      <div
        key={day.dateKey}
        {...place}
        role={isMonth ? "gridcell" : undefined}
        className={classNames(dayMarks("cal-cell", day), !day.inMonth && "cal-cell--outside", className)}
        data-day={day.dateKey}
      >
        <div className="cal-cell__head">
          {isMonth && renderNumber(day)}
          {action}
        </div>
        <div className="cal-cell__body">{children}</div>
      </div>
    );
  };
  const weeks = WEEK_STARTS[mode].map((start) => (
    <div key={start} className="cal__week" role={isMonth ? "row" : undefined}>
      {days.slice(start, start + 7).map((day, index) => renderCell(day, start + index))}
    </div>
  ));
  return (
    <div className={`cal cal--${mode}`}>
      <div className="cal__head" aria-hidden={isMonth}>
        {WEEKDAY_LABELS.map((name, index) => {
          const day = isMonth ? undefined : days[index];
          return (
            <div key={name} className={dayMarks("cal__dow", day)}>
              {name}
              {day && renderNumber(day)}
            </div>
          );
        })}
      </div>
      {isMonth ? <MonthGrid anchor={anchor}>{weeks}</MonthGrid> : <div className="cal__grid">{weeks}</div>}
    </div>
  );
}

/** Tab reaches one day and what is in it. The arrow keys lead to the other days. */
function MonthGrid({ anchor, children }: { anchor: Date; children: ReactNode }) {
  const start = resolveInitialFocusDayKey(startOfMonth(anchor), "", useTodayKey());
  return (
    // biome-ignore lint/a11y/useSemanticElements: a table can't divide its height among the weeks
    <div
      {...useOneTabStop("[data-day]", `[data-day="${start}"]`)}
      className="cal__grid"
      role="grid"
      aria-label={formatCalendarMonthLabel(anchor)}
      onKeyDown={moveToDay}
    >
      {children}
    </div>
  );
}

function moveToDay(event: KeyboardEvent<HTMLElement>): void {
  const day = event.target instanceof Element && event.target.closest("[data-day]")?.getAttribute("data-day");
  const target = day && !event.altKey && resolveGridKeyTarget(event.key, day);
  const button = target && event.currentTarget.querySelector<HTMLElement>(`[data-day="${target}"] button`);
  if (button) {
    event.preventDefault();
    button.focus();
  }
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
