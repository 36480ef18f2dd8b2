import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { classNames } from "../class-names";
import { MenuItem, MenuSeparator } from "../menus/menu-item";
import { RdMenuPanel } from "../menus/rd-menu-panel";
import { useRdMenu } from "../menus/use-rd-menu";
import { RdIcon } from "../rd-icon";
import "./rd-prop-select.css";

interface PropOption<Value extends string> {
  value: Value;
  label: string;
  leading?: ReactNode;
}

interface RdPropSelectProps<Value extends string> {
  label: string;
  /** If no option matches, the property is shown as unset. */
  value: string | null | undefined;
  options: readonly PropOption<Value>[];
  /** Also called for the value that is already selected. */
  onChange: (value: Value) => void;
  unsetLabel?: string;
  disabled?: boolean;
  align?: "start" | "end";
  actions?: readonly { id: string; label: string; onSelect: () => void }[];
}

/** A property in a detail pane. Its value is a button that opens a menu to change it. */
export function RdPropSelect<Value extends string>({
  label,
  value,
  options,
  onChange,
  unsetLabel,
  disabled = false,
  align,
  actions = [],
}: RdPropSelectProps<Value>) {
  const { t } = useTranslation();
  const menu = useRdMenu();
  const selected = options.find((option) => option.value === value);
  const text = selected?.label ?? unsetLabel ?? t("Add {{field}}", { field: label.toLowerCase() });
  return (
    <div ref={menu.rootRef} className="ui-menu-root rd-prop">
      <button
        {...menu.triggerProps}
        type="button"
        className={classNames("rd-prop__value", !selected && "is-unset")}
        aria-label={`${label}: ${text}`}
        disabled={disabled}
      >
        {selected ? selected.leading : <RdIcon name="plus" size="sm" />}
        <span className="clip">{text}</span>
      </button>
      <RdMenuPanel menu={menu} label={label} align={align}>
        {options.map((option) => (
          <MenuItem
            key={option.value}
            role="menuitemradio"
            checked={option === selected}
            icon={option.leading}
            onClick={menu.closeAnd(() => onChange(option.value))}
          >
            {option.label}
          </MenuItem>
        ))}
        {actions.length > 0 && <MenuSeparator />}
        {actions.map((action) => (
          <MenuItem key={action.id} onClick={menu.closeAnd(action.onSelect)}>
            {action.label}
          </MenuItem>
        ))}
      </RdMenuPanel>
    </div>
  );
}
