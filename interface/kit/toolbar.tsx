import type { ComponentProps, KeyboardEvent } from "react";
import { useOneTabStop } from "./one-tab-stop";

interface ToolbarProps extends ComponentProps<"div"> {
  label: string;
}

/** Buttons that take a single stop of the Tab key. The arrow keys lead from one to the next. */
export const Toolbar = ({ label, ...toolbar }: ToolbarProps) => (
  <div {...toolbar} {...useOneTabStop("button")} role="toolbar" aria-label={label} onKeyDown={moveToolbarFocus} />
);

const STEPS: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1 };

export const toolbarButtons = (toolbar: Element): HTMLElement[] => [
  ...toolbar.querySelectorAll<HTMLElement>("button:enabled"),
];

export function moveToolbarFocus(event: KeyboardEvent<HTMLElement>): void {
  const step = event.altKey ? undefined : STEPS[event.key];
  const buttons = toolbarButtons(event.currentTarget);
  const focused = buttons.findIndex((button) => button.matches(":focus"));
  if (step && focused !== -1) {
    event.preventDefault();
    buttons.at((focused + step) % buttons.length)?.focus();
  }
}
