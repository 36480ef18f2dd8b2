import type { KeyboardEvent } from "react";
import "./rows.css";

interface RowButtonProps {
  /** The id of the element that names the row. */
  labelledBy: string;
  selected?: boolean;
  /** Only needed if keys do something else than a click. */
  onKeyDown?: (event: KeyboardEvent) => void;
}

/**
 * Makes a row reachable by keyboard and screen readers. The button covers the row, so that the row's other controls
 * aren't inside a button. Its click reaches the row's own handler.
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

/** For an element that acts as a button and contains no other controls. */
export const activateOnEnterOrSpace = (activate: () => void) => (event: KeyboardEvent) => {
  if (event.target === event.currentTarget && (event.key === "Enter" || event.key === " ") && !event.repeat) {
    event.preventDefault();
    activate();
  }
};
