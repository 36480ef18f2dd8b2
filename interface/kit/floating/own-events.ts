import type { SyntheticEvent } from "react";

const keepToItself = (event: SyntheticEvent) => event.stopPropagation();

/**
 * React also passes events of a floating element to the component that renders it. A click in a menu would open the row
 * behind it, and Enter would submit a form.
 */
export const OWN_EVENTS = {
  onClick: keepToItself,
  onDoubleClick: keepToItself,
  onContextMenu: keepToItself,
  onMouseDown: keepToItself,
  onPointerDown: keepToItself,
  onSubmit: keepToItself,
};
