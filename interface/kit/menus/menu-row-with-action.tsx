import type { ComponentProps } from "react";
import { classNames } from "../class-names";
import { RdIcon, type RdIconName } from "../rd-icon";
import { activateOnEnterOrSpace } from "../rows/row-button";
import "./menu.css";

interface MenuRowWithActionProps extends Omit<ComponentProps<"div">, "onSelect"> {
  onSelect: () => void;
}

/** A menu's row that holds a button, which a `MenuItem` can't. Its owner gives the button's action a key. */
export const MenuRowWithAction = ({ onSelect, onKeyDown, className, ...row }: MenuRowWithActionProps) => (
  <div
    {...row}
    role="menuitem"
    tabIndex={-1}
    className={classNames("ui-menu__item", "ui-menu__item--with-action", className)}
    onClick={onSelect}
    onKeyDown={(event) => {
      onKeyDown?.(event);
      activateOnEnterOrSpace(onSelect)(event);
    }}
  />
);

interface MenuRowActionProps {
  icon: RdIconName;
  label: string;
  /** For one that switches something; it stays in sight while that is on. */
  pressed?: boolean;
  onSelect: () => void;
}

export const MenuRowAction = ({ icon, label, pressed, onSelect }: MenuRowActionProps) => (
  <button
    type="button"
    className="ui-menu__action"
    tabIndex={-1}
    aria-label={label}
    aria-pressed={pressed}
    title={label}
    // The arrow keys go on from the row that had the focus.
    onMouseDown={(event) => event.preventDefault()}
    onClick={(event) => {
      event.stopPropagation();
      onSelect();
    }}
  >
    <RdIcon name={icon} size="sm" />
  </button>
);
