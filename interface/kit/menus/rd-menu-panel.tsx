import type { ReactNode } from "react";
import { classNames } from "../class-names";
import { useMenuPlacement } from "../floating/use-position";
import type { RdMenu } from "./use-rd-menu";
import "../layers.css";
import "./menu.css";

interface RdMenuPanelProps {
  menu: RdMenu;
  label: string;
  align?: "start" | "end";
  children: ReactNode;
}

/**
 * Opens below its trigger, or above it if there is more space. Both have to be inside an element with the class
 * `ui-menu-root`.
 */
export function RdMenuPanel({ menu, label, align = "start", children }: RdMenuPanelProps) {
  const placement = useMenuPlacement(menu.mounted, menu.triggerRef, menu.menuRef);
  return (
    menu.mounted && (
      // biome-ignore lint/a11y/useAriaPropsSupportedByRole: the role is in the menu's props
      <div
        {...menu.menuProps}
        ref={menu.menuRef}
        className={classNames(
          "ui-menu",
          `ui-menu--${placement}`,
          align === "end" && "ui-menu--end",
          menu.menuMotionClass,
        )}
        aria-label={label}
      >
        {children}
      </div>
    )
  );
}
