import type { SyntheticEvent } from "react";

const keepToItself = (event: SyntheticEvent) => event.stopPropagation();

/** React passes events on to whatever rendered a floating element: the row beneath would open. */
export const OWN_EVENTS = {
  onClick: keepToItself,
  onDoubleClick: keepToItself,
  onContextMenu: keepToItself,
  onMouseDown: keepToItself,
  onPointerDown: keepToItself,
  onSubmit: keepToItself,
};
