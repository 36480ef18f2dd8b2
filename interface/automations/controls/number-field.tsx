import { useState } from "react";
import "./controls.css";

interface NumberFieldProps {
  label: string;
  value: number | undefined;
  /** Also called for numbers outside the limits. An empty field counts as 0. */
  onChange: (value: number) => void;
  min?: number;
  max?: number;
  suffix?: string | undefined;
}

/** Keeps the typed text while it has the focus. Otherwise an emptied field would show "0" at once. */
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
