import type { ReactNode } from "react";
import "./prop-row.css";

/** One property of a task. Its control carries its own accessible name. */
export const TaskDetailPropRow = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="prop">
    <span>{label}</span>
    {children}
  </div>
);
