import type { ComponentProps } from "react";
import { Button, RdIcon, type RdIconName } from "../kit";

interface IconButtonProps extends ComponentProps<typeof Button> {
  icon: RdIconName;
  /** The button's name and tooltip. */
  label: string;
}

export const IconButton = ({ icon, label, ...button }: IconButtonProps) => (
  <Button variant="ghost" className="ui-btn--icon" aria-label={label} title={label} {...button}>
    <RdIcon name={icon} size="sm" />
  </Button>
);
