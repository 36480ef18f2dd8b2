import type { ComponentProps } from "react";

/** An area without controls that scrolls. Tab reaches it, so that keyboard users can read all of it. */
export const ScrollArea = ({ label, ...area }: ComponentProps<"div"> & { label: string }) => (
  // biome-ignore lint/a11y/useSemanticElements: a fieldset has a layout of its own
  // biome-ignore lint/a11y/noNoninteractiveTabindex: keyboard users must be able to scroll it
  <div {...area} role="group" aria-label={label} tabIndex={0} />
);
