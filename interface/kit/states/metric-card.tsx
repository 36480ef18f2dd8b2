import { classNames } from "../class-names";
import { repeated, SkeletonBlock, SkeletonText } from "./skeleton";
import "./metric-card.css";

interface MetricCardSkeletonProps {
  /** "embedded" is flat, for the inside of another card. */
  variant?: "card" | "embedded";
  className?: string;
}

export interface MetricCardProps extends MetricCardSkeletonProps {
  label: string;
  value: number | string;
  /** A line under the value, such as the change since last week. */
  delta?: string | null;
  /** The change is an improvement. */
  deltaUp?: boolean;
  tone?: "neutral" | "success" | "warning" | "danger";
}

/** One labelled figure. Several stand side by side in an element of the class "metric-strip". */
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
