import type { ComponentProps, ReactNode } from "react";
import { classNames } from "../class-names";
import "./checkbox.css";

interface CheckboxProps extends Omit<ComponentProps<"input">, "type"> {
  label?: ReactNode;
}

export function Checkbox({ label, children, className, ...input }: CheckboxProps) {
  const text = label ?? children;
  return (
    <label className={classNames("ui-check", className)}>
      <input {...input} type="checkbox" />
      <span className="ui-check__box" aria-hidden="true">
        <svg viewBox="0 0 10 10" aria-hidden="true">
          <polyline points="2,5.25 4.1,7.35 8,3.45" />
        </svg>
      </span>
      {text && <span>{text}</span>}
    </label>
  );
}
