import type { MouseEvent } from "react";
import { Checkbox } from "../fields/checkbox";

interface ListSelectionCheckboxProps {
  checked: boolean;
  label?: string;
  ariaLabel?: string;
  onToggle: (event: MouseEvent<HTMLInputElement>) => void;
}

/** Stands in a row that opens on a click, and shows what its list says is selected. */
export const ListSelectionCheckbox = ({ checked, label, ariaLabel, onToggle }: ListSelectionCheckboxProps) => (
  // A press on the label makes two clicks, one of its own and one of the box.
  // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps them from the row
  // biome-ignore lint/a11y/useKeyWithClickEvents: keys aimed at a control in a row never concern the row
  <span onClick={(event) => event.stopPropagation()}>
    <Checkbox checked={checked} label={label} aria-label={ariaLabel} onClick={onToggle} onChange={() => {}} />
  </span>
);
