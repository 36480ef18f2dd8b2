import { useEffect, useState } from "react";

/** Renders the component again at every interval, for texts that depend on the time. */
export function useTick(intervalMs: number, active = true): void {
  const [, setTicks] = useState(0);
  useEffect(() => {
    if (active) {
      const ticker = setInterval(() => setTicks((ticks) => ticks + 1), intervalMs);
      return () => clearInterval(ticker);
    }
  }, [intervalMs, active]);
}
