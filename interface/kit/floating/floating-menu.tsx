import type { ComponentProps, CSSProperties } from "react";
import { createPortal } from "react-dom";
import { classNames } from "../class-names";
import { RowTitleContext } from "../rows/row-title";
import { OWN_EVENTS } from "./own-events";
import type { FloatingMenuPosition } from "./placement";
import "../layers.css";
import "../menus/menu.css";
import "./popover.css";

export const floatingStyle = ({ placement: _, ...style }: FloatingMenuPosition): CSSProperties => style;

interface FloatingMenuProps extends ComponentProps<"div"> {
  /** If left out, `style` places the menu. */
  position?: FloatingMenuPosition;
}

/**
 * The surface of a menu, drawn at the end of the document so that no scrolling area cuts it off. In fullscreen, only the
 * element that fills the screen is visible.
 */
export const FloatingMenu = ({ position, className, style, ...box }: FloatingMenuProps) =>
  createPortal(
    <RowTitleContext value={undefined}>
      <div
        {...OWN_EVENTS}
        {...box}
        className={classNames("ui-menu", "ui-floating", className)}
        style={position ? floatingStyle(position) : style}
      />
    </RowTitleContext>,
    document.fullscreenElement ?? document.body,
  );
