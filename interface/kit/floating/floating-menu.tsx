import type { ComponentProps } from "react";
import { createPortal } from "react-dom";
import { classNames } from "../class-names";
import { OWN_EVENTS } from "./own-events";
import type { FloatingMenuPosition } from "./placement";
import "../layers.css";
import "../menus/menu.css";
import "./popover.css";

/** The surface of a menu, drawn at the end of the document so that no scrolling area cuts it off. */
export function FloatingMenu({
  position: { placement: _, ...place },
  className,
  ...box
}: ComponentProps<"div"> & { position: FloatingMenuPosition }) {
  return createPortal(
    <div {...OWN_EVENTS} {...box} className={classNames("ui-menu", "ui-floating", className)} style={place} />,
    document.body,
  );
}
