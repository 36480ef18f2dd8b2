import type { ReactNode } from "react";
import "./sidebar.css";

interface SidebarSectionProps {
  label: string;
  /** The label is only read out. */
  headless?: boolean;
  /** At the heading's other end. */
  action?: ReactNode;
  children: ReactNode;
}

export const SidebarSection = ({ label, headless = false, action, children }: SidebarSectionProps) => (
  <nav aria-label={label}>
    {!headless && (
      <div className="sidebar__head">
        <h2>{label}</h2>
        {action}
      </div>
    )}
    {children}
  </nav>
);
