import type { ReactNode } from "react";
import "./chip-row.css";

/** The row of chips below a form's title. Selects in it look like chips. */
export const PersonalComposeChipRow = ({ children, trailing }: { children: ReactNode; trailing?: ReactNode }) => (
  <div className="compose__chips">
    {children}
    {trailing}
  </div>
);
