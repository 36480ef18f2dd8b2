import { classNames } from "../class-names";
import "./spinner.css";

interface SpinnerProps {
  size?: "sm" | "md" | "lg";
  /** Read by screen readers, which skip the spinner itself. */
  label?: string;
  className?: string;
}

export function Spinner({ size = "md", label, className }: SpinnerProps) {
  const mark = <span className={classNames("spinner", `spinner--${size}`, className)} aria-hidden="true" />;
  return label ? (
    <span role="status">
      {mark}
      <span className="spinner__status">{label}</span>
    </span>
  ) : (
    mark
  );
}
