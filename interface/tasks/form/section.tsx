import { type ReactNode, useId } from "react";
import "./section.css";

interface TaskSectionProps {
  title: string;
  count?: ReactNode;
  /** At the heading's other end. */
  action?: ReactNode;
  children: ReactNode;
}

/** A part of a task under a heading of its own: subtasks, sharing, files. */
export function TaskSection({ title, count, action, children }: TaskSectionProps) {
  const titleId = useId();
  return (
    <section className="task-section" aria-labelledby={titleId}>
      <header>
        <h3>
          <span id={titleId}>{title}</span> {count && <span className="task-section__count">{count}</span>}
        </h3>
        {action}
      </header>
      {children}
    </section>
  );
}
