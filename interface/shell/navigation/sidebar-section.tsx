import type { ReactNode } from "react";
import "./sidebar.css";

interface SidebarSectionProps {
  label: string;
  /** Hides the label, which screen readers still read. */
  headless?: boolean;
  /** Shown after the label. */
  action?: ReactNode;
  children: ReactNode;
}

export const SidebarSection = ({ label, headless = false, action, children }: SidebarSectionProps) => (
  <nav aria-label={label}>
    {!headless && (
      <div className="sidebar__head">
        {/* Not a heading, because it comes before the page's title. The landmark has the same name. */}
        <span aria-hidden="true">{label}</span>
        {action}
      </div>
    )}
    {children}
  </nav>
);
