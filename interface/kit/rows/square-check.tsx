import { classNames } from "../class-names";
import "./row-check.css";

interface SquareCheckProps {
  label: string;
  done: boolean;
  /** While its change is saved. It ignores presses then, but keeps the focus, which a disabled button would lose. */
  busy?: boolean;
  onToggle: () => void;
}

/** The square check of a habit, a step or a milestone. Its click doesn't reach the row. */
export const SquareCheck = ({ label, done, busy = false, onToggle }: SquareCheckProps) => (
  <button
    type="button"
    className={classNames("tm-row__check", "rd-check", "rd-check--square", done && "is-done")}
    aria-label={label}
    aria-pressed={done}
    aria-busy={busy}
    aria-disabled={busy}
    onClick={(event) => {
      event.stopPropagation();
      if (!busy) {
        onToggle();
      }
    }}
  />
);
