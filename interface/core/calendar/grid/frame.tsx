import { type ComponentProps, type KeyboardEvent, type ReactNode, useLayoutEffect } from "react";
import { useTranslation } from "../../../base/i18n";
import { classNames } from "../../../kit/class-names";
import { resolveGridKeyTarget, resolveInitialFocusDayKey } from "../../../kit/date-picker/roving-day-focus";
import { parseDayKey, startOfMonth } from "../../../kit/dates/days";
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
  /** Shows the month of another day, to which an arrow key leads. */
  onAnchorChange?: ((day: Date) => void) | undefined;
}

const dayMarks = (base: string, day: CalendarGridDay | undefined) =>
  classNames(base, day?.isToday && `${base}--today`, day?.isPast && `${base}--past`);

const WEEK_STARTS = { week: [0], month: [0, 7, 14, 21, 28, 35] };

export function CalendarGridFrame({ mode, anchor, renderNumber, placeOf, onAnchorChange }: CalendarGridFrameProps) {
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
      {isMonth ? (
        <MonthGrid anchor={anchor} onAnchorChange={onAnchorChange}>
          {weeks}
        </MonthGrid>
      ) : (
        <div className="cal__grid">{weeks}</div>
      )}
    </div>
  );
}

interface MonthGridProps extends Pick<CalendarGridFrameProps, "anchor" | "onAnchorChange"> {
  children: ReactNode;
}

/** Tab reaches one day and what is in it. The arrow keys lead to the other days, also of other months. */
function MonthGrid({ anchor, onAnchorChange, children }: MonthGridProps) {
  const start = resolveInitialFocusDayKey(startOfMonth(anchor), "", useTodayKey());
  const tabStop = useOneTabStop("[data-day]", `[data-day="${start}"]`);
  const { ref } = tabStop;
  // After every render, because the month may still have been loading.
  useLayoutEffect(() => {
    if (awaitedDay && focusDay(ref.current, awaitedDay)) {
      awaitedDay = null;
    }
  });

  function moveToDay(event: KeyboardEvent<HTMLElement>) {
    const day = event.target instanceof Element && event.target.closest("[data-day]")?.getAttribute("data-day");
    const target = day && !event.altKey && resolveGridKeyTarget(event.key, day);
    if (!target) {
      return;
    }
    event.preventDefault();
    const date = parseDayKey(target);
    if (onAnchorChange && +startOfMonth(date) !== +startOfMonth(anchor)) {
      awaitDay(target);
      onAnchorChange(date);
    } else {
      focusDay(event.currentTarget, target);
    }
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: a table can't divide its height among the weeks
    <div
      {...tabStop}
      className="cal__grid"
      role="grid"
      aria-label={formatCalendarMonthLabel(anchor)}
      onKeyDown={moveToDay}
    >
      {children}
    </div>
  );
}

/** The day of another month that gets the focus once that month is drawn, unless the user does something else before. */
let awaitedDay: string | null = null;

function awaitDay(day: string): void {
  awaitedDay = day;
  const next = new AbortController();
  const forget = () => {
    awaitedDay = null;
    next.abort();
  };
  document.addEventListener("keydown", forget, { capture: true, signal: next.signal });
  document.addEventListener("pointerdown", forget, { capture: true, signal: next.signal });
}

function focusDay(grid: Element | null, day: string): boolean {
  const button = grid?.querySelector<HTMLElement>(`[data-day="${day}"] button`);
  button?.focus();
  return Boolean(button);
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
