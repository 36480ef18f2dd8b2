import { useState } from "react";
import "./controls.css";

interface NumberFieldProps {
  label: string;
  value: number | undefined;
  /** Also a number out of bounds; 0 for an empty field. */
  onChange: (value: number) => void;
  min?: number;
  max?: number;
  suffix?: string | undefined;
}

/** It keeps what is typed while it has the focus: a cleared field would spring to "0". */
export function NumberField({ label, value, onChange, suffix, ...bounds }: NumberFieldProps) {
  const [typed, setTyped] = useState<string | null>(null);
  return (
    <span className="automation-number">
      <input
        {...bounds}
        type="number"
        className="ui-input"
        aria-label={label}
        value={typed ?? value ?? ""}
        onChange={({ target }) => {
          setTyped(target.value);
          onChange(Number(target.value));
        }}
        onBlur={() => setTyped(null)}
      />
      {suffix && <small>{suffix}</small>}
    </span>
  );
}
