import { type ReactNode, useId } from "react";
import "./section.css";

interface TaskSectionProps {
  title: string;
  count?: ReactNode;
  /** Shown at the end of the heading. */
  action?: ReactNode;
  children: ReactNode;
}

/** A section of a task with a heading, for example its subtasks. */
export function TaskSection({ title, count, action, children }: TaskSectionProps) {
  const titleId = useId();
  return (
    <section className="task-section" aria-labelledby={titleId}>
      <header>
        <h2>
          <span id={titleId}>{title}</span> {count && <span className="task-section__count">{count}</span>}
        </h2>
        {action}
      </header>
      {children}
    </section>
  );
}
