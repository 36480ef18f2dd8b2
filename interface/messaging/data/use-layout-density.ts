import { useCallback, useState } from "react";

type CollabLayoutDensity = "comfortable" | "compact" | "narrow";

const TEAMS_COLLAB_NARROW_MAX_WIDTH = 960;
const TEAMS_COLLAB_COMPACT_MAX_WIDTH = 1240;

function resolveTeamsCollabLayoutDensity(width: number): CollabLayoutDensity {
  if (width >= TEAMS_COLLAB_COMPACT_MAX_WIDTH) {
    return "comfortable";
  }
  return width < TEAMS_COLLAB_NARROW_MAX_WIDTH ? "narrow" : "compact";
}

/** Pass `panelRef` to the panel. The result is null until it has been measured. */
export function useTeamsCollabLayoutDensity() {
  const [density, setDensity] = useState<CollabLayoutDensity | null>(null);
  const panelRef = useCallback((panel: HTMLElement) => {
    // A hidden tab has no width, so keep the last result.
    const measure = () => panel.clientWidth > 0 && setDensity(resolveTeamsCollabLayoutDensity(panel.clientWidth));
    const observer = new ResizeObserver(measure);
    observer.observe(panel);
    measure();
    return () => observer.disconnect();
  }, []);
  return { density, panelRef };
}
