import { type ReactNode, useId } from "react";
import { createPortal } from "react-dom";
import { Link } from "react-router";
import { useTranslation } from "../../base/i18n";
import { RdIcon, type RdIconName } from "../rd-icon";
import { useWindowBarSlot } from "./window-bar-slot";
import "./page-header.css";

export interface Breadcrumb {
  to: string;
  label: string;
}

export interface PageHeaderProps {
  title: ReactNode;
  /** The pages above this one. */
  crumbs?: readonly Breadcrumb[];
  titleIcon?: RdIconName;
  leading?: ReactNode;
  /** A short figure, usually a count. With null, there is none, but its place is kept if a switch follows. */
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
  crumbs,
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
  const titleId = useId();
  // Elsewhere than in the window bar, the header belongs to a part of the page.
  const Heading = slot ? "h1" : "h2";
  const heading = (
    <>
      {leading}
      <Heading className={className} aria-labelledby={crumbs && titleId}>
        {titleIcon && <RdIcon name={titleIcon} size="sm" />}
        {crumbs ? (
          <Breadcrumbs crumbs={crumbs} current={title} currentId={titleId} />
        ) : typeof title === "string" ? (
          <span className="clip">{title}</span>
        ) : (
          title
        )}
      </Heading>
      {(isGiven(meta) || (meta === null && afterTitle)) && <span className="meta">{meta}</span>}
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

interface BreadcrumbsProps {
  crumbs: readonly Breadcrumb[];
  current: ReactNode;
  currentId: string;
}

function Breadcrumbs({ crumbs, current, currentId }: BreadcrumbsProps) {
  const { t } = useTranslation();
  return (
    <nav className="crumbs" aria-label={t("Breadcrumb")}>
      {crumbs.map(({ to, label }) => (
        <span key={to} className="crumbs__step">
          <Link to={to}>{label}</Link>
          <i aria-hidden="true">/</i>
        </span>
      ))}
      <span id={currentId} className="clip" aria-current="page">
        {current}
      </span>
    </nav>
  );
}

/** 0 is shown, but not the values that a false condition leaves. */
const isGiven = (content: ReactNode) => content !== undefined && content !== null && content !== false;
