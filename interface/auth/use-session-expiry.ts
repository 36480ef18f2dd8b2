import { useEffect, useMemo, useRef, useState } from "react";
import { setSessionExpiryPaused } from "../data/fetch-pause";

/** The user whose session has expired while they are still shown. Can be read before the next render. */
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
