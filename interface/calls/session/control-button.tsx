import type { ComponentProps } from "react";
import { classNames, RdIcon, type RdIconName } from "../../kit";
import "./control-button.css";

export interface VoiceControlButtonProps extends Omit<ComponentProps<"button">, "children" | "className"> {
  label: string;
  glyph: RdIconName;
  pressed?: boolean;
  look?: "off" | "active" | "selected" | "danger" | undefined;
}

/** Its tooltip is the browser's own: the kit's can't be seen in fullscreen or in a popped-out window. */
export const VoiceControlButton = ({ label, glyph, pressed, look, ...button }: VoiceControlButtonProps) => (
  <button
    {...button}
    type="button"
    className={classNames("call-control", look && `call-control--${look}`)}
    data-glyph={glyph}
    aria-label={label}
    aria-pressed={pressed}
    title={label}
  >
    <RdIcon name={glyph} size="sm" />
  </button>
);
