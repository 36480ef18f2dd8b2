import type { MouseEventHandler, ReactNode } from "react";
import { Link, NavLink } from "react-router";
import { useTranslation } from "../../base/i18n";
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
export function SidebarNavLink({
  to,
  label,
  icon,
  leading,
  end = false,
  active,
  count,
  unread = false,
  tourTarget,
  hub = false,
  onClick,
  onContextMenu,
}: SidebarNavLinkProps) {
  const { t } = useTranslation();
  const link = {
    to,
    onClick,
    onContextMenu,
    draggable: false,
    "aria-haspopup": onContextMenu && ("menu" as const),
    "data-tour-target": tourTarget,
  };
  const content = (
    <>
      {leading ?? (icon && <RdIcon name={icon} size="sm" />)}
      <span className="clip">{label}</span>
      {count ? (
        <span className="end">{count}</span>
      ) : (
        unread && <span className="end unread-dot" role="img" aria-label={t("Unread")} />
      )}
    </>
  );
  return active === undefined ? (
    <NavLink {...link} end={end} className={({ isActive }) => navItemClass(isActive, hub, unread)}>
      {content}
    </NavLink>
  ) : (
    <Link {...link} className={navItemClass(active, hub, unread)} aria-current={active ? "page" : undefined}>
      {content}
    </Link>
  );
}
