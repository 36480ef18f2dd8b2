import type { ComponentProps, ReactNode } from "react";
import { Button } from "../../kit/button";
import { classNames } from "../../kit/class-names";
import { AppSelect } from "../../kit/menus/app-select";
import type { SelectOption } from "../../kit/menus/select-options";
import { RdIcon, type RdIconName } from "../../kit/rd-icon";
import "./option-rows.css";

/** A row of the "Display" and "Filter" panels. */
export const OptionRow = ({ label, stacked, children }: { label: string; stacked?: boolean; children: ReactNode }) => (
  <div className={classNames("tasks-option", stacked && "tasks-option--stacked")}>
    <span className="clip">{label}</span>
    {children}
  </div>
);

interface OptionSelectProps<Value extends string> {
  name: string;
  value: Value;
  options: readonly (SelectOption & { value: Value })[];
  onChange: (value: Value) => void;
  className?: string;
}

export const OptionSelect = <Value extends string>({ name, onChange, ...select }: OptionSelectProps<Value>) => (
  <AppSelect
    {...select}
    size="sm"
    aria-label={name}
    onChange={(value) => {
      const chosen = select.options.find((option) => option.value === value);
      if (chosen) {
        onChange(chosen.value);
      }
    }}
  />
);

/** Looks like a menu item. The panel is a dialog, though, in which Tab moves the focus. */
export const OptionAction = ({ icon, children, ...button }: ComponentProps<"button"> & { icon: RdIconName }) => (
  <button {...button} type="button" className="ui-menu__item tasks-option-action">
    <RdIcon name={icon} size="sm" />
    <span className="clip">{children}</span>
    {button["aria-pressed"] && (
      <span className="end">
        <RdIcon name="check" size="sm" />
      </span>
    )}
  </button>
);

interface PanelButtonProps extends ComponentProps<"button"> {
  icon: RdIconName;
  label: string;
}

export const PanelButton = ({ icon, label, children, ...button }: PanelButtonProps) => (
  <Button variant="ghost" title={label} aria-label={label} {...button}>
    <RdIcon name={icon} size="sm" />
    {label}
    {children}
  </Button>
);
