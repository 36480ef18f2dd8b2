import { useEffect, useSyncExternalStore } from "react";
import { createBus } from "../../base/bus";

let claims = 0;
const claimsChanged = createBus();

function change(by: 1 | -1): void {
  claims += by;
  claimsChanged.notify();
}

/** Marks the window's right edge as covered until the returned function is called. */
export function claimRightEdge(): () => void {
  let held = true;
  change(1);
  return () => {
    if (held) {
      held = false;
      change(-1);
    }
  };
}

export function useClaimRightEdge(active: boolean): void {
  useEffect(() => (active ? claimRightEdge() : undefined), [active]);
}

export const isRightEdgeClaimed = (): boolean => claims > 0;

/** For elements that move aside while the right edge is covered. */
export const useRightEdgeClaimed = (): boolean => useSyncExternalStore(claimsChanged.subscribe, isRightEdgeClaimed);
