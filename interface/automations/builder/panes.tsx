import type { ReactNode } from "react";
import "./builder.css";

interface PanesProps {
  side: ReactNode;
  /** Disables clicks and keys. */
  inert?: boolean | undefined;
  children: ReactNode;
}

/** A column and a side pane that scroll separately. */
export const BuilderPanes = ({ side, inert, children }: PanesProps) => (
  <div className="builder" inert={inert}>
    <div className="builder__canvas">
      <div className="builder__column">{children}</div>
    </div>
    <div className="builder__side">{side}</div>
  </div>
);
