import { useEffect, useRef } from "react";
import { findOldPlanningKeys } from "./old-keys";
import { usePlanningPrefs } from "./store";

/** Keeps the planning preferences loaded, and moves those that an earlier version stored on the device. */
export function PlanningPrefsKeeper() {
  const { prefs, isRead } = usePlanningPrefs();
  const isAttempted = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a failed move is tried again when the record changes
  useEffect(() => {
    if (isRead && !isAttempted.current && findOldPlanningKeys().length > 0) {
      isAttempted.current = true;
      void import("./migration")
        .then(({ migratePlanningPrefs }) => migratePlanningPrefs())
        .catch(() => false)
        .then((isSettled) => {
          isAttempted.current = isSettled;
        });
    }
  }, [prefs, isRead]);
  return null;
}
