import { readField } from "@shared/common/read-field";
import { useEffect } from "react";
import { useLocation, useNavigate } from "react-router";
import { isEditable } from "./shortcut-targets";
import { useLatest } from "./use-latest";

const OVERLAY = ':is([role="dialog"], [role="alertdialog"], [role="menu"], [role="listbox"])';

/**
 * The first entry that the window opened has nothing before it. The redirects of a start give that entry a key, so the
 * router's index decides; an entry that the router didn't make has none.
 */
export function hasInAppHistory(locationKey: string): boolean {
  const index = readField(window.history.state, "idx");
  return typeof index === "number" ? index > 0 : locationKey !== "default";
}

let parentBackOwners = 0;

/** Whether the page itself knows where "back" leads. */
export const isParentBackOwned = (): boolean => parentBackOwners > 0;

function isBackShortcut(event: KeyboardEvent): boolean {
  if (event.defaultPrevented || event.ctrlKey || event.metaKey || event.shiftKey) {
    return false;
  }
  return event.altKey
    ? event.key === "ArrowLeft"
    : event.key === "Escape" && !isEditable(event.target) && !document.querySelector(OVERLAY);
}

/** Alt and the left arrow, or Escape, lead to the page above this one, or else to the one before it. */
export function useBackShortcut(to?: string, enabled = true): void {
  const navigate = useLatest(useNavigate());
  const { key } = useLocation();
  const active = enabled && (to !== undefined || hasInAppHistory(key));
  const isOwned = to !== undefined;

  // Also while the shortcut is off: the key would step back through the history, and drop what is unsaved.
  useEffect(() => {
    parentBackOwners += Number(isOwned);
    return () => {
      parentBackOwners -= Number(isOwned);
    };
  }, [isOwned]);

  useEffect(() => {
    if (!active) {
      return;
    }
    const goBack = (event: KeyboardEvent) => {
      if (isBackShortcut(event)) {
        event.preventDefault();
        void (to === undefined ? navigate.current(-1) : navigate.current(to));
      }
    };
    window.addEventListener("keydown", goBack);
    return () => window.removeEventListener("keydown", goBack);
  }, [active, to, navigate]);
}
