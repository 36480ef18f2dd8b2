import type { ReactNode } from "react";
import { classNames } from "../class-names";
import { RdIcon, type RdIconName } from "../rd-icon";
import "./segmented-control.css";

interface SegmentedOption<Value extends string> {
  value: Value;
  label: ReactNode;
  icon?: RdIconName;
  ariaLabel?: string;
  /** Not shown if it is 0. With null, it isn't known yet, but its place is kept. */
  count?: number | string | null;
  /** The tooltip. */
  title?: string;
}

interface SegmentedControlProps<Value extends string> {
  options: readonly SegmentedOption<Value>[];
  /** Null if nothing is selected. */
  value: Value | null;
  /** Also called for the option that is already selected. */
  onChange: (value: Value) => void;
  ariaLabel: string;
  className?: string;
}

export const SegmentedControl = <Value extends string>({
  options,
  value: chosen,
  onChange,
  ariaLabel,
  className,
}: SegmentedControlProps<Value>) => (
  // biome-ignore lint/a11y/useSemanticElements: a fieldset has a layout of its own
  <div className={classNames("ui-seg", className)} role="group" aria-label={ariaLabel}>
    {options.map(({ value, label, icon, ariaLabel: name, count, title }) => {
      // In a narrow control only the icon is shown. The title then serves as the button's name.
      const text = icon && typeof label === "string" ? label : undefined;
      return (
        <button
          key={value}
          type="button"
          aria-pressed={value === chosen}
          aria-label={name}
          title={title ?? text}
          onClick={() => onChange(value)}
        >
          {icon && <RdIcon name={icon} size="sm" />}
          {typeof label === "string" ? <SegmentText>{label}</SegmentText> : label}
          {count !== undefined && count !== 0 && (
            <span className="ui-seg__count num" aria-hidden={text !== undefined}>
              {count}
            </span>
          )}
        </button>
      );
    })}
  </div>
);

const SegmentText = ({ children }: { children: string }) => <span data-text={children}>{children}</span>;
