import { type ComponentType, useEffect, useState } from "react";

const IDLE_AT_LATEST_MS = 2500;

export function scheduleIdle(task: () => void): void {
  if (typeof window.requestIdleCallback === "function") {
    window.requestIdleCallback(task, { timeout: IDLE_AT_LATEST_MS });
  } else {
    setTimeout(task);
  }
}

/** Mounts a component once the window is idle. If its code can't be loaded, nothing is shown. */
export function WhenIdle({ load }: { load: () => Promise<ComponentType> }) {
  const [Loaded, setLoaded] = useState<ComponentType | null>(null);
  useEffect(() => {
    let isWanted = true;
    scheduleIdle(async () => {
      const component = isWanted && (await load().catch(() => null));
      if (component && isWanted) {
        setLoaded(() => component);
      }
    });
    return () => {
      isWanted = false;
    };
  }, [load]);
  return Loaded && <Loaded />;
}
