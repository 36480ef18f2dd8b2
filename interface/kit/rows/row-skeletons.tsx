import type { CSSProperties, ReactNode } from "react";
import { classNames } from "../class-names";
import { SkeletonBlock, SkeletonCircle, SkeletonText } from "../states/skeleton";
import "./rows.css";

const TITLE_WIDTHS = ["56%", "42%", "64%", "48%", "36%", "52%"];

/** Different lengths make the placeholders look like a list. */
export const skeletonTitleWidth = (index: number): string => TITLE_WIDTHS[index % TITLE_WIDTHS.length] ?? "56%";

interface SkeletonLineProps {
  width: CSSProperties["width"];
  className?: string;
}

export const SkeletonLine = ({ width, className }: SkeletonLineProps) => (
  <span className={classNames("skeleton-line", className)}>
    <SkeletonText width={width} />
  </span>
);

const LEADS = {
  check: <SkeletonCircle size={16} />,
  square: <SkeletonBlock width={16} height={16} radius={4} />,
  icon: <SkeletonBlock width={16} height={16} radius={4} />,
  dot: <SkeletonCircle size={10} />,
  avatar: <SkeletonCircle size={24} />,
  none: null,
};

interface RdRowSkeletonProps {
  index?: number;
  lead?: keyof typeof LEADS;
  meta?: boolean;
  sub?: boolean;
  className?: string;
}

export const RdRowSkeleton = ({
  index = 0,
  lead = "none",
  meta = false,
  sub = false,
  className,
}: RdRowSkeletonProps) => (
  <div className={classNames("rd-row", "rd-row--placeholder", sub && "rd-row--tall", className)} aria-hidden="true">
    {LEADS[lead]}
    <span className="rd-row__title">
      <SkeletonLine width={skeletonTitleWidth(index)} />
      {sub && <SkeletonLine width="32%" />}
    </span>
    {meta && <SkeletonBlock width={index % 2 === 0 ? 48 : 60} height={12} radius={4} />}
  </div>
);

interface RdListSkeletonProps extends Omit<RdRowSkeletonProps, "index"> {
  rows: number;
  listClassName?: string;
  children?: ReactNode;
}

export const RdListSkeleton = ({ rows, listClassName, children, ...row }: RdListSkeletonProps) => (
  <div className={listClassName} aria-hidden="true">
    {Array.from({ length: rows }, (_, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: placeholders have no ids and never move
      <RdRowSkeleton key={index} {...row} index={index} />
    ))}
    {children}
  </div>
);

interface RdGroupSkeletonProps extends RdListSkeletonProps {
  labelWidth?: number;
}

export const RdGroupSkeleton = ({ labelWidth = 72, className, ...list }: RdGroupSkeletonProps) => (
  <section className={classNames("rd-group", className)} aria-hidden="true">
    <div className="rd-group__head">
      <SkeletonText width={labelWidth} />
    </div>
    <RdListSkeleton {...list} />
  </section>
);

interface GridRowSkeletonProps {
  /** A grid template, shared by all rows of a table and its head. */
  columns: string;
  tall?: boolean;
  children: ReactNode;
}

export const GridRowSkeleton = ({ columns, tall = false, children }: GridRowSkeletonProps) => (
  <div
    className={classNames("rd-row", "rd-row--grid", "rd-row--placeholder", tall && "rd-row--tall")}
    style={{ gridTemplateColumns: columns }}
    aria-hidden="true"
  >
    {children}
  </div>
);
