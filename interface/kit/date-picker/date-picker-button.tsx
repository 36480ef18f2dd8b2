import { type ComponentProps, useId, useRef } from "react";
import { Button } from "../button";
import { AnchoredDatePanel } from "./anchored-panel";
import { useDatePickerPopover } from "./use-date-picker-popover";

interface DatePickerButtonProps
  extends Pick<ComponentProps<typeof Button>, "variant" | "disabled" | "aria-description"> {
  label: string;
  onSelect: (dayKey: string) => void;
}

/** A button that lets the user choose a day and doesn't remember it. */
export function DatePickerButton({ label, onSelect, variant = "ghost", ...button }: DatePickerButtonProps) {
  const panelId = useId();
  const buttonRef = useRef<HTMLButtonElement>(null);
  const popover = useDatePickerPopover({ panelId, rootRef: buttonRef, returnFocusRef: buttonRef, value: "" });
  return (
    <>
      <Button
        {...button}
        ref={buttonRef}
        variant={variant}
        size="sm"
        aria-haspopup="dialog"
        aria-expanded={popover.open}
        aria-controls={popover.open ? panelId : undefined}
        // `detail` counts mouse clicks, so 0 means that the keyboard was used.
        onClick={({ detail }) => popover.toggle(detail === 0)}
      >
        {label}
      </Button>
      <AnchoredDatePanel popover={popover} panelId={panelId} anchorRef={buttonRef} onSelect={onSelect} />
    </>
  );
}
