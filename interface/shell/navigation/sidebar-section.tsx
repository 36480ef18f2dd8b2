import type { ReactNode } from "react";
import "./sidebar.css";

interface SidebarSectionProps {
  label: string;
  /** Hides the label, which screen readers still read. */
  headless?: boolean;
  /** Shown at the end of the heading. */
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
