import { classNames } from "../class-names";
import { repeated, SkeletonBlock, SkeletonText } from "./skeleton";
import "./metric-card.css";

interface MetricCardSkeletonProps {
  /** "embedded" has no border, for use inside another card. */
  variant?: "card" | "embedded";
  className?: string;
}

export interface MetricCardProps extends MetricCardSkeletonProps {
  label: string;
  value: number | string;
  /** Shown below the value, such as the change since last week. */
  delta?: string | null;
  /** Whether the change is an improvement. */
  deltaUp?: boolean;
  tone?: "neutral" | "success" | "warning" | "danger";
}

/** A figure with a label. Put several into an element with the class "metric-strip". */
export const MetricCard = ({
  label,
  value,
  delta,
  deltaUp = false,
  tone = "neutral",
  variant = "card",
  className,
}: MetricCardProps) => (
  <div
    className={classNames(
      `metric-card metric-card--${variant}`,
      tone !== "neutral" && `metric-card--${tone}`,
      className,
    )}
  >
    <span className="metric-card__label">{label}</span>
    <span className="metric-card__value">{value}</span>
    {delta && <span className={classNames("metric-card__delta", deltaUp && "metric-card__delta--up")}>{delta}</span>}
  </div>
);

export const MetricCardSkeleton = ({ variant = "card", className }: MetricCardSkeletonProps) => (
  <div className={classNames(`metric-card metric-card--${variant} metric-card--loading`, className)} aria-hidden="true">
    <span className="metric-card__label">
      <SkeletonText width="48%" />
    </span>
    <span className="metric-card__value">
      <SkeletonBlock width="64%" height={22} />
    </span>
  </div>
);

export const MetricStripSkeleton = ({
  count = 4,
  variant,
}: Pick<MetricCardSkeletonProps, "variant"> & { count?: number }) => (
  <div className="metric-strip" aria-hidden="true">
    {repeated(count, () => (
      <MetricCardSkeleton variant={variant} />
    ))}
  </div>
);
