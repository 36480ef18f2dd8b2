import { classNames } from "../class-names";
import "./spinner.css";

interface SpinnerProps {
  size?: "sm" | "md" | "lg";
  /** Said to assistive technology; the mark itself never is. */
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
