import { type MouseEventHandler, memo, type ReactNode } from "react";
import { parsePath, useLocation } from "react-router";
import { useTranslation } from "../../base/i18n";
import { PageLink } from "../../base/open-page";
import { classNames } from "../../kit/class-names";
import { RdIcon, type RdIconName } from "../../kit/rd-icon";
import "./sidebar.css";

export interface SidebarNavLinkProps {
  to: string;
  label: string;
  icon?: RdIconName;
  /** Shown instead of the icon. */
  leading?: ReactNode;
  /** Only highlighted on exactly this path. */
  end?: boolean;
  /** For links that only differ in their query. */
  active?: boolean;
  count?: string | null;
  unread?: boolean;
  tourTarget?: string;
  /** Marks a link to an overview of the section. */
  hub?: boolean;
  onClick?: MouseEventHandler<HTMLElement>;
  onContextMenu?: MouseEventHandler<HTMLElement>;
}

export const navItemClass = (isActive: boolean, hub: boolean, unread: boolean): string =>
  classNames("nav-row", hub && "nav-row--hub", unread && !isActive && "nav-row--unread");

/** A row in the sidebar. */
export function SidebarNavLink({ end = false, active, ...row }: SidebarNavLinkProps) {
  const { pathname } = useLocation();
  return <Row {...row} active={active ?? isPageWithin(pathname, row.to, end)} />;
}

function isPageWithin(pathname: string, href: string, exactly: boolean): boolean {
  const { pathname: page = "" } = parsePath(href);
  return pathname === page || (!exactly && pathname.startsWith(`${page}/`));
}

/** Apart from `SidebarNavLink`, so that a change of page only redraws the two rows that it concerns. */
const Row = memo(function Row({
  to,
  label,
  icon,
  leading,
  active = false,
  count,
  unread = false,
  tourTarget,
  hub = false,
  onClick,
  onContextMenu,
}: Omit<SidebarNavLinkProps, "end">) {
  const { t } = useTranslation();
  return (
    <PageLink
      to={to}
      className={navItemClass(active, hub, unread)}
      draggable={false}
      onClick={onClick}
      onContextMenu={onContextMenu}
      aria-current={active ? "page" : undefined}
      aria-haspopup={onContextMenu && "menu"}
      data-tour-target={tourTarget}
    >
      {leading ?? (icon && <RdIcon name={icon} size="sm" />)}
      <span className="clip">{label}</span>
      {count ? (
        <span className="end">{count}</span>
      ) : (
        unread && <span className="end unread-dot" role="img" aria-label={t("Unread")} />
      )}
    </PageLink>
  );
});
