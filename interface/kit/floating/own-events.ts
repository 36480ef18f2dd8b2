import type { SyntheticEvent } from "react";

const keepToItself = (event: SyntheticEvent) => event.stopPropagation();

/** React passes events on to whatever rendered a floating element: a row would open, a form around it be sent. */
export const OWN_EVENTS = {
  onClick: keepToItself,
  onDoubleClick: keepToItself,
  onContextMenu: keepToItself,
  onMouseDown: keepToItself,
  onPointerDown: keepToItself,
  onSubmit: keepToItself,
};
