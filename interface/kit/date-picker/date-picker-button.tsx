import { type ComponentProps, useId, useRef } from "react";
import { Button } from "../button";
import { AnchoredDatePanel } from "./anchored-panel";
import { useDatePickerPopover } from "./use-date-picker-popover";

interface DatePickerButtonProps
  extends Pick<ComponentProps<typeof Button>, "variant" | "disabled" | "aria-description"> {
  label: string;
  onSelect: (dayKey: string) => void;
}

/** Asks for a day and keeps none. */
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
        // A click that comes from the keyboard counts no presses.
        onClick={({ detail }) => popover.toggle(detail === 0)}
      >
        {label}
      </Button>
      <AnchoredDatePanel popover={popover} panelId={panelId} anchorRef={buttonRef} onSelect={onSelect} />
    </>
  );
}
