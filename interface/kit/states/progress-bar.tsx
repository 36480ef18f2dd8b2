import { clamp } from "@shared/common/clamp";
import { classNames } from "../class-names";
import "./progress.css";

interface ProgressBarProps {
  /** Leave it out if the figure is shown beside the bar. Screen readers then skip the bar. */
  label?: string;
  /** Null while the progress is unknown. */
  percent: number | null;
}

export function ProgressBar({ label, percent }: ProgressBarProps) {
  const reached = percent === null ? null : Math.round(clamp(percent, 0, 100));
  return (
    <div
      className={classNames("ui-progress", reached === null && "ui-progress--moving")}
      role="progressbar"
      aria-label={label}
      aria-hidden={label === undefined || undefined}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={reached ?? undefined}
    >
      <i style={reached === null ? undefined : { width: `${reached}%` }} />
    </div>
  );
}
