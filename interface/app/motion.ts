export interface MotionPreferences {
  reducedMotion: boolean;
  animationsEnabled: boolean;
}

/** The root's attribute carries the user's own choice, or the system's animation setting. */
export const readMotionPreferences = (): MotionPreferences => ({
  reducedMotion: window.matchMedia("(prefers-reduced-motion: reduce)").matches,
  animationsEnabled: document.documentElement.dataset.animationsEnabled !== "false",
});
