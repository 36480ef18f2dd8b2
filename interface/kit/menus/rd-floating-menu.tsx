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
  /** Shown above the items, for example a heading or a search field. Not part of the menu for screen readers. */
  head?: ReactNode;
  children: ReactNode;
}

/** Like `RdMenuPanel`, for a trigger in a dialog or pane that would cut off the menu. */
export function RdFloatingMenu(props: RdFloatingMenuProps) {
  const { menu, label, width = 220, maxHeight, className, head, children } = props;
  const position = useFloatingMenuPosition(menu.mounted, menu.triggerRef, maxHeight, width);
  // Here rather than in `useRdMenu`, because the menu is drawn only once its position is known.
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
