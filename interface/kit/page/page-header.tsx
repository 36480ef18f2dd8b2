import type { ReactNode } from "react";
import { createPortal } from "react-dom";
import { RdIcon, type RdIconName } from "../rd-icon";
import { useWindowBarSlot } from "./window-bar-slot";
import "./page-header.css";

export interface PageHeaderProps {
  title: ReactNode;
  titleIcon?: RdIconName;
  leading?: ReactNode;
  /** A short figure, usually a count. */
  meta?: ReactNode;
  caption?: ReactNode;
  afterTitle?: ReactNode;
  /**
   * Groups the title with what follows it, in the width of a list pane below. `seam` continues the pane's edge into the
   * bar.
   */
  lead?: { width: string | undefined; seam: boolean };
  actions?: ReactNode;
  className?: string;
}

/** A page's title row. It is drawn in the window bar if there is space for it. */
export function PageHeader({
  title,
  titleIcon,
  leading,
  meta,
  caption,
  afterTitle,
  lead,
  actions,
  className,
}: PageHeaderProps) {
  const slot = useWindowBarSlot();
  const heading = (
    <>
      {leading}
      <h1 className={className}>
        {titleIcon && <RdIcon name={titleIcon} size="sm" />}
        {typeof title === "string" ? <span className="clip">{title}</span> : title}
      </h1>
      {isGiven(meta) && <span className="meta">{meta}</span>}
      {isGiven(caption) && <span className="caption">{caption}</span>}
      {afterTitle}
    </>
  );
  const row = (
    <div className="page-head">
      {lead ? (
        <div className="bar-lead" style={{ minWidth: lead.width }}>
          {heading}
        </div>
      ) : (
        heading
      )}
      {lead?.seam && <i className="bar-seam" />}
      {isGiven(actions) && <div className="actions">{actions}</div>}
    </div>
  );
  return slot ? createPortal(row, slot) : <header className="page-header">{row}</header>;
}

/** 0 is shown, but not the values that a false condition leaves. */
const isGiven = (content: ReactNode) => content !== undefined && content !== null && content !== false;
