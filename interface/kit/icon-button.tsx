import type { ComponentProps } from "react";
import { Button } from "./button";
import { classNames } from "./class-names";
import { RdIcon, type RdIconName } from "./rd-icon";

interface IconButtonProps extends Omit<ComponentProps<typeof Button>, "title"> {
  /** False while the button is invisible, because drawing icons takes time, or if its class draws it as a `row-mark`. */
  icon: RdIconName | false;
  label: string;
  /** The text that appears when the pointer rests on the button. `true` shows the label. */
  title?: string | true;
}

/** A button that shows only an icon. */
export const IconButton = ({ icon, label, title, className, size = "sm", ...button }: IconButtonProps) => (
  <Button
    variant="ghost"
    aria-label={label}
    {...button}
    title={title === true ? label : title}
    size={size}
    className={classNames("ui-btn--icon", className)}
  >
    {icon && <RdIcon name={icon} size="sm" />}
  </Button>
);
