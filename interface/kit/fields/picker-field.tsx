import type { ComponentProps } from "react";
import "./picker-field.css";

interface PickerButtonProps
  extends Pick<
    ComponentProps<"button">,
    "aria-label" | "aria-description" | "disabled" | "tabIndex" | "onClick" | "children"
  > {
  open: boolean;
  panelId: string;
}

/** The button in a field that opens its panel. The value can be typed as well. */
export const PickerButton = ({ open, panelId, ...button }: PickerButtonProps) => (
  <button
    {...button}
    type="button"
    className="picker-field__button"
    aria-haspopup="dialog"
    aria-expanded={open}
    aria-controls={open ? panelId : undefined}
    // Keeps the focus in the text.
    onMouseDown={(event) => event.preventDefault()}
  />
);
