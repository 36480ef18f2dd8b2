import { useEffect, useMemo, useRef, useState } from "react";
import { setSessionExpiryPaused } from "../data/fetch-pause";

/** Whose session ran out while they are still shown. Known at once, before anything renders. */
export function useSessionExpiryState() {
  const held = useRef<string | null>(null);
  const [expiredUserId, setExpiredUserId] = useState<string | null>(null);

  const controls = useMemo(() => {
    const set = (userId: string | null) => {
      held.current = userId;
      setSessionExpiryPaused(userId !== null);
      setExpiredUserId(userId);
    };
    return {
      getExpiredUserId: () => held.current,
      markExpired: (userId: string) => set(userId),
      clearExpired() {
        if (held.current !== null) {
          set(null);
        }
      },
    };
  }, []);

  useEffect(() => () => setSessionExpiryPaused(false), []);
  return { expiredUserId, ...controls };
}
