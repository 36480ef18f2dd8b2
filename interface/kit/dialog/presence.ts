import { useEffectEvent, useLayoutEffect, useState } from "react";
import { MOTION_FAST_MS, readMotionPreferences, shouldAnimateExit } from "../../base/motion";

export const DIALOG_EXIT_MS = MOTION_FAST_MS;

/** The class that plays the exit of a menu or popover. The entrance needs none. */
export const popoverMotionClass = (exiting: boolean): string => (exiting ? "is-exiting" : "");

/** Keeps a closing element mounted until its exit animation has ended. */
export function useAnimatedPresence(open: boolean, onExited?: () => void): { mounted: boolean; exiting: boolean } {
  const [mounted, setMounted] = useState(open);
  if (open && !mounted) {
    setMounted(true);
  }
  const leave = useEffectEvent(() => {
    setMounted(false);
    onExited?.();
  });

  useLayoutEffect(() => {
    if (open || !mounted) {
      return;
    }
    if (!shouldAnimateExit(readMotionPreferences())) {
      leave();
      return;
    }
    const timer = setTimeout(() => leave(), DIALOG_EXIT_MS);
    return () => clearTimeout(timer);
  }, [open, mounted]);

  return { mounted: mounted || open, exiting: mounted && !open };
}
