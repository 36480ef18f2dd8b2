import type { ReactNode } from "react";
import { isMacPlatform } from "../../kit";
import "./sidebar.css";

interface SidebarFrameProps {
  label: string;
  /** The row as high as the window bar. */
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
