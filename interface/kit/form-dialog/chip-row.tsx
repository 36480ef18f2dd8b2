import type { ReactNode } from "react";
import "./chip-row.css";

/** A form's choices under its title. Selects in it look like chips. */
export const PersonalComposeChipRow = ({ children, trailing }: { children: ReactNode; trailing?: ReactNode }) => (
  <div className="compose__chips">
    {children}
    {trailing}
  </div>
);
