import { type RefObject, useState } from "react";
import { isValidDayKey, monthAnchorFromDayKey } from "../dates/days";
import { useAnimatedPresence } from "../dialog/presence";
import { useLayer } from "../layers";
import { TIME_PICKER_SELECTOR } from "../time-picker/time-value";
import { focusActiveDay } from "./roving-day-focus";

export const SWALLOW_CLICK_WINDOW_MS = 1000;
const BACKDROP = ".ui-scrim__backdrop";

interface DatePickerPopoverOptions {
  /** The id of the panel's element. */
  panelId: string;
  /** The field that the panel belongs to. Clicking it doesn't close the panel. */
  rootRef: Readonly<RefObject<HTMLElement | null>>;
  returnFocusRef: Readonly<RefObject<HTMLElement | null>>;
  value: string;
}

/** Whether the panel of dates is open, and the month it shows. */
export function useDatePickerPopover({ panelId, rootRef, returnFocusRef, value }: DatePickerPopoverOptions) {
  const [open, setOpen] = useState(false);
  const [focusGrid, setFocusGrid] = useState(false);
  const [monthAnchor, setMonthAnchor] = useState(() => monthAnchorFromDayKey(value));
  const { mounted, exiting } = useAnimatedPresence(open);
  const panelRef = {
    get current() {
      return document.getElementById(panelId);
    },
  };

  // The panel opens at the value's month and follows changes of the value.
  const openedFor = open ? value : null;
  const [lastOpenedFor, setLastOpenedFor] = useState(openedFor);
  if (openedFor !== lastOpenedFor) {
    setLastOpenedFor(openedFor);
    if (openedFor !== null) {
      setMonthAnchor(monthAnchorFromDayKey(openedFor));
    }
  }

  const close = () => {
    if (panelRef.current?.contains(document.activeElement)) {
      returnFocusRef.current?.focus();
    }
    setOpen(false);
  };
  const openPanel = (withGridFocus: boolean) => {
    if (!open) {
      setFocusGrid(withGridFocus);
      setOpen(true);
    } else if (withGridFocus) {
      focusActiveDay(panelRef.current);
    }
  };

  useLayer(open, {
    elements: [rootRef, panelRef],
    onEscape: close,
    onOutsidePress({ target }) {
      if (target instanceof Element && target.closest(TIME_PICKER_SELECTOR)) {
        return;
      }
      if (isOnBackdrop(target)) {
        swallowNextBackdropClick();
      }
      setOpen(false);
    },
  });

  return {
    open,
    mounted,
    exiting,
    focusGrid,
    monthAnchor,
    setMonthAnchor,
    openPanel,
    close,
    toggle: (withGridFocus: boolean) => (open ? close() : openPanel(withGridFocus)),
    /** Shows the month of what is being typed. */
    previewDayKey(dayKey: string | null) {
      if (dayKey && isValidDayKey(dayKey)) {
        setMonthAnchor(monthAnchorFromDayKey(dayKey));
      }
    },
  };
}

const isOnBackdrop = (target: EventTarget | null) => target instanceof Element && target.closest(BACKDROP) !== null;

/** The click that closes the panel must not also close the dialog behind it. */
function swallowNextBackdropClick(): void {
  const armedAt = Date.now();
  document.addEventListener(
    "click",
    (event) => {
      if (isOnBackdrop(event.target) && Date.now() - armedAt <= SWALLOW_CLICK_WINDOW_MS) {
        event.preventDefault();
        event.stopPropagation();
      }
    },
    { capture: true, once: true },
  );
}
