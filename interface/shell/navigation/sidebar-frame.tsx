import type { ReactNode } from "react";
import { isMacPlatform } from "../../base/platform-keys";
import "./sidebar.css";

interface SidebarFrameProps {
  label: string;
  /** The first row, which has the height of the window bar. */
  top: ReactNode;
  children: ReactNode;
}

export const SidebarFrame = ({ label, top, children }: SidebarFrameProps) => (
  <aside className="sidebar" aria-label={label}>
    {isMacPlatform() && <div className="sidebar__system-buttons window-drag" />}
    <div className="sidebar__top window-drag">{top}</div>
    {children}
  </aside>
);
