import type { ReactNode } from "react";
import { classNames } from "../class-names";
import "./section-head.css";

interface SectionHeadProps {
  title: string;
  count?: ReactNode;
  /** Marks the count as complete. */
  complete?: boolean;
}

export const SectionHead = ({ title, count, complete = false }: SectionHeadProps) => (
  <h2 className="section-head">
    {title} {count && <span className={classNames("count", complete && "is-complete")}>{count}</span>}
  </h2>
);
