import { useId } from "react";
import { RdIcon, type RdIconName } from "../rd-icon";
import "./radio-cards.css";

interface RadioCardsProps<Value extends string> {
  label: string;
  options: readonly { value: Value; title: string; description: string; icon?: RdIconName }[];
  value: Value;
  onChange: (value: Value) => void;
  disabled?: boolean;
}

/** A few options, each with a line of explanation. */
export function RadioCards<Value extends string>({
  label,
  options,
  value,
  onChange,
  disabled,
}: RadioCardsProps<Value>) {
  const name = useId();
  return (
    <div className="ui-radio-cards" role="radiogroup" aria-label={label}>
      {options.map((option) => (
        <label key={option.value}>
          <input
            type="radio"
            name={name}
            checked={option.value === value}
            disabled={disabled}
            onChange={() => onChange(option.value)}
          />
          {option.icon && <RdIcon name={option.icon} />}
          <span>
            <b>{option.title}</b> <small>{option.description}</small>
          </span>
          {option.value === value && <RdIcon name="check" size="sm" />}
        </label>
      ))}
    </div>
  );
}
