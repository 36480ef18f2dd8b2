import type { ComponentProps, ReactNode } from "react";
import { useTranslation } from "../../../base/i18n";
import { classNames } from "../../../kit/class-names";
import { type BarPosition, buildWeekendBands, type DayCell, resolveTodayMarkerLeft } from "../geometry";
import "./day-chart.css";

interface DayChartProps extends ComponentProps<"div"> {
  days: readonly DayCell[];
  /** The header above the days. */
  scale: ReactNode;
  showWeekends?: boolean;
  /** If there is less space, the chart scrolls sideways. */
  minTrackWidth?: number;
}

/**
 * The frame of the timeline and the Gantt chart, with names on the left and days on the right. Its children are the
 * rows.
 */
export function DayChart({ days, scale, showWeekends = true, minTrackWidth = 0, children, ...frame }: DayChartProps) {
  const { t } = useTranslation();
  const today = resolveTodayMarkerLeft(days);
  return (
    <div {...frame} className={classNames("day-chart", frame.className)}>
      <div className="day-chart__sheet" style={{ "--track-min-width": `${minTrackWidth}px` }}>
        <div className="day-chart__head">
          <span className="day-chart__name">{t("Task")}</span>
          {scale}
        </div>
        <div className="day-chart__backdrop" aria-hidden="true">
          {showWeekends &&
            buildWeekendBands(days).map(({ key, ...position }) => (
              <i key={key} className="day-chart__weekend" style={position} />
            ))}
          {today && <i className="day-chart__today" style={{ left: today }} />}
        </div>
        {children}
      </div>
    </div>
  );
}

interface DayChartBarProps extends ComponentProps<"span"> {
  position: BarPosition;
  color: string;
  /** Shown inside the bar, or beside a short one. */
  text: string;
  /** The bar's name for screen readers. */
  label: string;
}

/** If a bar ends later than this, the text doesn't fit after it. */
const LATE_PERCENT = 70;
/** Shorter bars have no space for their text, even on a wide screen. */
const SHORT_PERCENT = 8;

export function DayChartBar({ position, color, text, label, className, children, ...bar }: DayChartBarProps) {
  const late = Number.parseFloat(position.left) > LATE_PERCENT;
  const short = Number.parseFloat(position.width) <= SHORT_PERCENT;
  return (
    <span
      role="img"
      {...bar}
      className={classNames("day-chart__bar", late && "is-late", short && "is-short", className)}
      style={{ ...position, "--bar-color": color }}
      aria-label={label}
    >
      <span className="day-chart__bar-text clip">{text}</span>
      {children}
    </span>
  );
}
