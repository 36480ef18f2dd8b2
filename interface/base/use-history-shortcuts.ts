import { useEffect, useEffectEvent } from "react";
import { useLocation, useNavigate } from "react-router";
import { isEditable } from "./shortcut-targets";
import { hasInAppHistory, isParentBackOwned } from "./use-back-shortcut";

type HistoryStep = -1 | 0 | 1;

const isModalOpen = () => document.querySelector('[role="dialog"], [role="alertdialog"]') !== null;

export function historyStepForKey(event: KeyboardEvent, overlayOpen: boolean, parentBackOwned = false): HistoryStep {
  const { altKey, ctrlKey, metaKey, shiftKey, defaultPrevented, key, target } = event;
  if (!altKey || ctrlKey || metaKey || shiftKey || defaultPrevented || overlayOpen || isEditable(target)) {
    return 0;
  }
  if (key === "ArrowLeft") {
    return parentBackOwned ? 0 : -1;
  }
  return key === "ArrowRight" ? 1 : 0;
}

/**
 * Goes back and forward with Alt and the arrow keys, and with the mouse buttons that the main process reports. `guard`
 * may ask about unsaved input first.
 */
export function useHistoryShortcuts(guard: (proceed: () => void) => void): void {
  const navigate = useNavigate();
  const { key } = useLocation();
  const move = useEffectEvent((step: -1 | 1) => {
    if (step === 1 || hasInAppHistory(key)) {
      guard(() => void navigate(step));
    }
  });

  useEffect(() => {
    const onKey = (event: KeyboardEvent) => {
      // Only look for an open dialog if the key matters, because this runs for every key press.
      const step = event.altKey ? historyStepForKey(event, isModalOpen(), isParentBackOwned()) : 0;
      if (step !== 0) {
        event.preventDefault();
        move(step);
      }
    };
    window.addEventListener("keydown", onKey);
    const unsubscribe = window.app?.onHistoryCommand((command) => {
      if (!isModalOpen()) {
        move(command === "back" ? -1 : 1);
      }
    });
    return () => {
      window.removeEventListener("keydown", onKey);
      unsubscribe?.();
    };
  }, []);
}
