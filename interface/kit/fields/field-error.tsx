import { type ReactNode, useEffect, useState } from "react";
import { isTyping } from "../announcer";
import "./form-field.css";

interface FieldErrorProps {
  /** For the field's `aria-describedby`. */
  id?: string | undefined;
  /** For an error inside of a paragraph. */
  inline?: boolean;
  className?: string;
  children: ReactNode;
}

/** The error of a field. While the user is typing, screen readers don't say it, since the next letter may correct it. */
export const FieldError = ({ children, ...line }: FieldErrorProps) =>
  children ? (
    <ErrorLine key={String(children)} {...line}>
      {children}
    </ErrorLine>
  ) : null;

function ErrorLine({ id, inline = false, className = "ui-field__error", children }: FieldErrorProps) {
  const hasPaused = useTypingPause();
  const Line = inline ? "span" : "p";
  return (
    // Screen readers only say an alert that is new on the page.
    <Line key={String(hasPaused)} id={id} className={className} role={hasPaused ? "alert" : undefined}>
      {children}
    </Line>
  );
}

const CHECK_MS = 250;

/** False while the user is typing, and true for good after a pause. */
function useTypingPause(): boolean {
  const [hasPaused, setHasPaused] = useState(() => !isTyping());
  useEffect(() => {
    if (!hasPaused) {
      const timer = setInterval(() => setHasPaused(!isTyping()), CHECK_MS);
      return () => clearInterval(timer);
    }
  }, [hasPaused]);
  return hasPaused;
}
