import { type CSSProperties, createElement, Fragment, type ReactNode } from "react";
import { classNames } from "../class-names";
import "./skeleton.css";

interface SkeletonProps {
  className?: string;
  style?: CSSProperties;
}

interface SkeletonBlockProps extends SkeletonProps {
  width?: CSSProperties["width"];
  height?: CSSProperties["height"];
  radius?: CSSProperties["borderRadius"];
}

export const SkeletonBlock = ({ width, height, radius, className, style }: SkeletonBlockProps) => (
  <span
    className={classNames("skeleton", "skeleton--block", className)}
    style={{ width, height, borderRadius: radius, ...style }}
    aria-hidden="true"
  />
);

interface SkeletonTextProps extends SkeletonProps {
  width?: CSSProperties["width"];
}

export const SkeletonText = ({ width = "100%", className, style }: SkeletonTextProps) => (
  <SkeletonBlock width={width} height="0.875rem" className={classNames("skeleton--text", className)} style={style} />
);

interface SkeletonCircleProps extends SkeletonProps {
  size: CSSProperties["width"];
}

export const SkeletonCircle = ({ size, className, style }: SkeletonCircleProps) => (
  <SkeletonBlock width={size} height={size} className={classNames("skeleton--circle", className)} style={style} />
);

interface SkeletonRegionProps {
  /** Tells screen readers what is loading. */
  label: string;
  children: ReactNode;
  className?: string;
}

export const SkeletonRegion = ({ label, children, className }: SkeletonRegionProps) => (
  <div className={className} aria-busy="true" aria-live="polite">
    <span className="sr" role="status">
      {label}
    </span>
    <div className="skeleton-region" aria-hidden="true">
      {children}
    </div>
  </div>
);

/** The placeholder of a section, or of a panel whose code is loading. */
export const EmbeddedSectionSkeleton = ({ align = "center" }: { align?: "center" | "start" }) => (
  <div className={classNames("section-skeleton", align === "start" && "section-skeleton--start")} aria-hidden="true">
    <SkeletonText width="min(12rem, 42%)" />
    <SkeletonText width="min(20rem, 88%)" />
    <SkeletonBlock width={168} height={36} radius={10} />
  </div>
);

/** Renders something several times. */
export const repeated = (count: number, draw: (index: number) => ReactNode): ReactNode =>
  createElement(Fragment, null, ...Array.from({ length: count }, (_, index) => draw(index)));

/** Placeholders beside each other. */
export const SkeletonRow = ({ children }: { children: ReactNode }) => <div className="skeleton-row">{children}</div>;

/** Placeholders below each other. */
export const SkeletonStack = ({ children }: { children: ReactNode }) => (
  <div className="skeleton-stack">{children}</div>
);
