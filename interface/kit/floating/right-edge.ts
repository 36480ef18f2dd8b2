import { useEffect, useSyncExternalStore } from "react";

let claims = 0;
const listeners = new Set<() => void>();

function change(by: 1 | -1): void {
  claims += by;
  for (const listener of listeners) {
    listener();
  }
}

/** Something stands at the window's right edge until the returned function is called. */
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

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

export const isRightEdgeClaimed = (): boolean => claims > 0;

/** For what steps aside then. */
export const useRightEdgeClaimed = (): boolean => useSyncExternalStore(subscribe, isRightEdgeClaimed);
