import { Button } from "./button";
import { RdIcon } from "./rd-icon";
import "./send-button.css";

interface SendButtonProps {
  label: string;
  /** Whether there is something to send. */
  ready: boolean;
  onClick: () => void;
}

export const SendButton = ({ label, ready, onClick }: SendButtonProps) => (
  <Button
    variant={ready ? "primary" : "ghost"}
    className="ui-btn--icon ui-send"
    aria-label={label}
    disabled={!ready}
    // The focus stays in the text field, or returns there, since users usually go on typing.
    onMouseDown={(event) => event.preventDefault()}
    onClick={({ currentTarget }) => {
      currentTarget.parentElement?.querySelector<HTMLElement>("textarea, input:not([type=file])")?.focus();
      onClick();
    }}
  >
    <RdIcon name="up" size="sm" />
  </Button>
);
