import type { ReactNode } from "react";
import { skeletonTitleWidth } from "../../../kit/rows/row-skeletons";
import { SkeletonBlock, SkeletonCircle, SkeletonText } from "../../../kit/states/skeleton";
import { DayChart } from "../chart/day-chart";

const BARS = [
  { left: "6%", width: "22%" },
  { left: "18%", width: "30%" },
  { left: "34%", width: "14%" },
  { left: "30%", width: "38%" },
  { left: "52%", width: "20%" },
  { left: "64%", width: "26%" },
];

export const TasksTimelineSkeleton = () => (
  <ChartSkeleton dotSize={16} scale={null}>
    <Control width={52} />
    <Control width={26} />
    <Control width={26} />
    <SkeletonText width={120} />
    <span className="chart-view__spacer" />
    <Control width={196} />
  </ChartSkeleton>
);

export const TasksGanttSkeleton = () => (
  <ChartSkeleton
    dotSize={6}
    scale={
      <span className="tasks-skeleton__ruler">
        <SkeletonText width="40%" />
        <SkeletonText width="64%" />
      </span>
    }
  >
    <Control width={188} />
    <span className="chart-view__spacer" />
    <Control width={96} />
  </ChartSkeleton>
);

const Control = ({ width }: { width: number }) => (
  <SkeletonBlock width={width} height="var(--control-sm)" radius="var(--radius-md)" />
);

const ChartSkeleton = ({ dotSize, scale, children }: { dotSize: number; scale: ReactNode; children: ReactNode }) => (
  <div className="chart-view tasks-skeleton" aria-hidden="true">
    <div className="chart-view__toolbar">{children}</div>
    <DayChart days={[]} scale={scale}>
      {BARS.map(({ left, width }, index) => (
        <div key={left} className="day-chart__row is-placeholder">
          <span className="day-chart__name">
            <SkeletonCircle size={dotSize} />
            <SkeletonText width={skeletonTitleWidth(index)} />
          </span>
          <span className="day-chart__track">
            <SkeletonBlock width={width} height={22} radius="var(--radius-sm)" style={{ marginLeft: left }} />
          </span>
        </div>
      ))}
    </DayChart>
  </div>
);
