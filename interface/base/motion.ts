export const MOTION_FAST_MS = 167;
export const MOTION_LARGE_MS = 333;

export const mediaMatches = (query: string): boolean => window.matchMedia?.(query).matches ?? false;

export const REDUCED_MOTION = "(prefers-reduced-motion: reduce)";
export const readSystemPrefersReducedMotion = (): boolean => mediaMatches(REDUCED_MOTION);

interface MotionPreferences {
  reducedMotion: boolean;
  animationsEnabled: boolean;
}

/** The root element's attributes hold the user's choice, or else the system's setting. */
export const readMotionPreferences = (): MotionPreferences => ({
  reducedMotion: readSystemPrefersReducedMotion(),
  animationsEnabled: document.documentElement.dataset.animationsEnabled !== "false",
});

/** Whether elements may be animated when they disappear. */
export const shouldAnimateExit = ({ reducedMotion, animationsEnabled }: MotionPreferences): boolean =>
  animationsEnabled && !reducedMotion;

/** The user's own choice takes precedence over the system's. */
export function readPrefersReducedMotion(): boolean {
  const chosen = document.documentElement.dataset.reducedMotion;
  if (chosen === "true" || chosen === "false") {
    return chosen === "true";
  }
  return !shouldAnimateExit(readMotionPreferences());
}
