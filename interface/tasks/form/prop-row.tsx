import type { ReactNode } from "react";
import "./prop-row.css";

/** A property of a task. The control needs its own accessible name. */
export const TaskDetailPropRow = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="prop">
    <span>{label}</span>
    {children}
  </div>
);
