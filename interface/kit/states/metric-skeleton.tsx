import { repeated, SkeletonBlock, SkeletonText } from "./skeleton";
import "./metric.css";

interface MetricCardSkeletonProps {
  /** "embedded" is flat, for the inside of another card. */
  variant?: "card" | "embedded";
}

const MetricCardSkeleton = ({ variant = "card" }: MetricCardSkeletonProps) => (
  <div className={`metric-card metric-card--${variant}`}>
    <SkeletonText width="48%" />
    <SkeletonBlock width="64%" height={22} />
  </div>
);

export const MetricStripSkeleton = ({ count = 4, variant }: MetricCardSkeletonProps & { count?: number }) => (
  <div className="metric-strip" aria-hidden="true">
    {repeated(count, () => (
      <MetricCardSkeleton variant={variant} />
    ))}
  </div>
);
