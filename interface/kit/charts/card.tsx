import type { ReactNode } from "react";
import "./card.css";

interface ChartCardProps {
  title: string;
  level?: 2 | 3;
  caption?: string;
  /** Shown at the end of the heading's line instead of the caption. */
  actions?: ReactNode;
  children: ReactNode;
}

export function ChartCard({ title, level = 2, caption, actions, children }: ChartCardProps) {
  const Heading = `h${level}` as const;
  return (
    <section className="chart-card" aria-label={title}>
      <header className="chart-card__head">
        <Heading>{title}</Heading>
        {caption && <span className="chart-card__caption clip">{caption}</span>}
        {actions}
      </header>
      {children}
    </section>
  );
}
