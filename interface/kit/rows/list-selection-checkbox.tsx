import type { MouseEvent } from "react";
import { Checkbox } from "../fields/checkbox";

interface ListSelectionCheckboxProps {
  checked: boolean;
  label?: string;
  ariaLabel?: string;
  onToggle: (event: MouseEvent<HTMLInputElement>) => void;
}

/** The checkbox of a row that opens on a click. Shows whether the row is selected. */
export const ListSelectionCheckbox = ({ checked, label, ariaLabel, onToggle }: ListSelectionCheckboxProps) => (
  // Clicking a label causes two clicks: one on the label and one on the checkbox.
  // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps clicks from reaching the row
  // biome-ignore lint/a11y/useKeyWithClickEvents: rows ignore key presses in their controls
  <span onClick={(event) => event.stopPropagation()}>
    <Checkbox checked={checked} label={label} aria-label={ariaLabel} onClick={onToggle} onChange={() => {}} />
  </span>
);
