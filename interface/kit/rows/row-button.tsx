import type { KeyboardEvent } from "react";
import "./rows.css";

interface RowButtonProps {
  /** The id of what names the row. */
  labelledBy: string;
  selected?: boolean;
  /** Where its keys do something else than the row's click. */
  onKeyDown?: (event: KeyboardEvent) => void;
}

/**
 * Makes a row a button for the keyboard and for those who hear it, without holding the row's other controls.
 * It lies over the row, which answers the click of either.
 */
export const RowButton = ({ labelledBy, selected, onKeyDown }: RowButtonProps) => (
  <button
    type="button"
    className="rd-row__button"
    aria-labelledby={labelledBy}
    aria-pressed={selected}
    onKeyDown={onKeyDown}
  />
);

/** For an element that acts as a button and holds no control. */
export const activateOnEnterOrSpace = (activate: () => void) => (event: KeyboardEvent) => {
  if (event.target === event.currentTarget && (event.key === "Enter" || event.key === " ") && !event.repeat) {
    event.preventDefault();
    activate();
  }
};
