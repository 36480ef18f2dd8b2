import { useLayoutEffect, useState } from "react";

export interface SmoothLoadingOptions {
  /** Shorter waits show nothing. */
  showDelay?: number;
  /** Once shown, the indicator stays for at least this long. */
  minVisible?: number;
}

/** Users don't notice shorter waits. */
export const LOADING_SHOW_DELAY_MS = 300;

export const SKELETON_LOADING_OPTIONS = { showDelay: 0, minVisible: 0 };
export const DASHBOARD_WIDGET_LOADING_OPTIONS = { showDelay: 120, minVisible: 240 };
export const TEAM_DETAIL_REFRESH_OVERLAY_OPTIONS = { showDelay: LOADING_SHOW_DELAY_MS, minVisible: 400 };

/** Whether to show a loading indicator. It appears late, and then stays long enough to be seen. */
export function useSmoothLoading(
  active: boolean,
  { showDelay = 0, minVisible = 0 }: SmoothLoadingOptions = {},
): boolean {
  const [shownSince, setShownSince] = useState(() => (active && showDelay === 0 ? Date.now() : null));

  useLayoutEffect(() => {
    if (active === (shownSince !== null)) {
      return;
    }
    const change = () => setShownSince(active ? Date.now() : null);
    const waitMs = shownSince === null ? showDelay : shownSince + minVisible - Date.now();
    if (waitMs <= 0) {
      change();
      return;
    }
    const timer = setTimeout(change, waitMs);
    return () => clearTimeout(timer);
  }, [active, shownSince, showDelay, minVisible]);

  return shownSince !== null;
}
