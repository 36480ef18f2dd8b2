import { type ReactNode, useEffect, useId, useLayoutEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { useTranslation } from "../../../base/i18n";
import { useLatest } from "../../../base/use-latest";
import { Button } from "../../../kit/button";
import { DialogCloseIcon } from "../../../kit/dialog/modal-shell";
import { OWN_EVENTS } from "../../../kit/floating/own-events";
import { placeBelowAnchor } from "../../../kit/floating/placement";
import { usePopoverDismiss } from "../../../kit/floating/popover-dismiss";
import "../../../kit/layers.css";
import "../../../kit/floating/popover.css";
import "./popover.css";

interface CalendarPopoverProps {
  anchorEl: HTMLElement;
  title: string;
  /** Shown before the title. */
  leading?: ReactNode;
  footer?: ReactNode;
  onClose: () => void;
  children: ReactNode;
}

/** A popover that belongs to a day's number, a "more" button or an entry. */
export function CalendarPopover({ anchorEl, title, leading, footer, onClose, children }: CalendarPopoverProps) {
  const { t } = useTranslation();
  const titleId = useId();
  const { rootRef, position } = useCalendarAnchoredPopover(anchorEl, onClose);
  return createPortal(
    <div
      {...OWN_EVENTS}
      ref={rootRef}
      className="ui-popover ui-floating cal-popover"
      role="dialog"
      aria-labelledby={titleId}
      style={position}
    >
      <header className="cal-popover__head">
        {leading}
        <h2 id={titleId}>{title}</h2>
        <Button
          variant="ghost"
          size="sm"
          className="ui-btn--icon"
          aria-label={t("Close")}
          data-autofocus
          onClick={onClose}
        >
          <DialogCloseIcon />
        </Button>
      </header>
      <div className="cal-popover__body">{children}</div>
      {footer}
    </div>,
    document.body,
  );
}

function useCalendarAnchoredPopover(anchorEl: HTMLElement, onClose: () => void) {
  const rootRef = useRef<HTMLDivElement>(null);
  const [position, setPosition] = useState(() =>
    placeBelowAnchor(anchorEl.getBoundingClientRect(), { width: 0, height: 0 }),
  );
  usePopoverDismiss(true, onClose, rootRef, useLatest(anchorEl));

  useLayoutEffect(() => {
    const root = rootRef.current;
    if (!root) {
      return;
    }
    const anchor = anchorEl.getBoundingClientRect();
    const place = () => setPosition(placeBelowAnchor(anchor, { width: root.offsetWidth, height: root.offsetHeight }));
    place();
    // Update the position when the size changes: a long list is measured later, and a reload may add entries.
    const resized = typeof ResizeObserver === "undefined" ? null : new ResizeObserver(place);
    resized?.observe(root);
    return () => resized?.disconnect();
  }, [anchorEl]);

  useEffect(() => {
    rootRef.current?.querySelector<HTMLElement>("[data-autofocus]")?.focus({ preventScroll: true });
    return () => {
      // Unless something else has taken the focus, such as the panel of an opened task.
      if (document.activeElement === document.body) {
        anchorEl.focus({ preventScroll: true });
      }
    };
  }, [anchorEl]);

  return { rootRef, position };
}
