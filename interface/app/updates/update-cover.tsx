import { type KeyboardEvent, type ReactNode, useEffect, useRef } from "react";
import { useTranslation } from "../../base/i18n";
import { focusableElements, useCustomWindowControls, WindowControls } from "../../kit";
import "./update-cover.css";

interface UpdateCoverProps {
  labelledBy: string;
  describedBy: string;
  busy?: boolean;
  children: ReactNode;
}

/**
 * Lies over every screen and dialog, also over those that open later: the browser itself keeps such a dialog on top
 * and everything else out of reach. Only the window's own buttons remain.
 */
export function UpdateCover({ labelledBy, describedBy, busy, children }: UpdateCoverProps) {
  const { t } = useTranslation();
  const drawsControls = useCustomWindowControls();
  const dialogRef = useRef<HTMLDialogElement>(null);
  useEffect(() => {
    const dialog = dialogRef.current;
    dialog?.showModal();
    if (busy) {
      // There is nothing to press, so that the window's buttons would take the focus.
      dialog?.focus();
    }
    return () => dialog?.close();
  }, [busy]);
  return (
    <dialog
      ref={dialogRef}
      className="update-cover"
      role="alertdialog"
      aria-modal="true"
      aria-labelledby={labelledBy}
      aria-describedby={describedBy}
      aria-busy={busy}
      tabIndex={-1}
      onKeyDown={keepInside}
    >
      <div className="update-cover__card">{children}</div>
      <section className="update-cover__bar window-drag" aria-label={t("Window")}>
        {drawsControls && <WindowControls />}
      </section>
    </dialog>
  );
}

/** Before any dialog beneath hears of the key. */
function keepInside(event: KeyboardEvent<HTMLDialogElement>): void {
  if (event.key === "Escape") {
    event.preventDefault();
  }
  if (event.key === "Tab") {
    event.preventDefault();
    const elements = focusableElements(event.currentTarget);
    const from = elements.findIndex((element) => element.matches(":focus"));
    const next = event.shiftKey ? Math.max(from, 0) - 1 : from + 1;
    elements.at(next % elements.length)?.focus();
  }
}
