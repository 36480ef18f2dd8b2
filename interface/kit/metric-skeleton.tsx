import { repeated, SkeletonBlock, SkeletonText } from "./skeleton";
import "./metric.css";

interface MetricStripSkeletonProps {
  count?: number;
  /** "embedded" is flat, for the inside of another card. */
  variant?: "card" | "embedded";
}

export const MetricStripSkeleton = ({ count = 4, variant = "card" }: MetricStripSkeletonProps) => (
  <div className="metric-strip" aria-hidden="true">
    {repeated(count, () => (
      <div className={`metric-card metric-card--${variant}`}>
        <SkeletonText width="48%" />
        <SkeletonBlock width="64%" height={22} />
      </div>
    ))}
  </div>
);
