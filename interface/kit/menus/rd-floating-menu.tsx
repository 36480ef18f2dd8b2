import type { ReactNode } from "react";
import { classNames } from "../class-names";
import { FloatingMenu } from "../floating/floating-menu";
import { useFloatingMenuPosition } from "../floating/use-position";
import { type RdMenu, useFocusInMenu } from "./use-rd-menu";

interface RdFloatingMenuProps {
  menu: RdMenu;
  label: string;
  width?: number;
  maxHeight?: number;
  className?: string;
  /** Above the items, and no part of the menu to those who hear it: a heading, a search field. */
  head?: ReactNode;
  children: ReactNode;
}

/** As `RdMenuPanel`, for a trigger in a dialog or a pane, which would cut the menu off. */
export function RdFloatingMenu(props: RdFloatingMenuProps) {
  const { menu, label, width = 220, maxHeight, className, head, children } = props;
  const position = useFloatingMenuPosition(menu.mounted, menu.triggerRef, maxHeight, width);
  // It is drawn once its place is known, of which the menu's owner hears nothing.
  useFocusInMenu(menu.open, menu.menuRef);
  return (
    position && (
      <FloatingMenu
        ref={menu.menuRef}
        position={position}
        className={classNames("ui-menu--scrolling", className, menu.menuMotionClass)}
        inert={menu.menuProps.inert}
        onKeyDown={menu.menuProps.onKeyDown}
      >
        {head}
        <div id={menu.menuId} role="menu" aria-label={label}>
          {children}
        </div>
      </FloatingMenu>
    )
  );
}
