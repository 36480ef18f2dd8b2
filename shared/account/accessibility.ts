/*
 * Turns stored accessibility settings of unknown shape into a complete object, and combines motion
 * and contrast with what the system prefers. The defaults are simply what the normalizer returns
 * without input, so a new setting gets its default there. The resolvers expect a normalized
 * preference, which wins over the system unless it is "system".
 */
import { fieldsOf } from "../common/read-field";

// The first value of each list is the default.
const MOTION = ["system", "reduce", "full"] as const;
const CONTRAST = ["system", "increased"] as const;
const FONT_SCALE = ["system", "standard", "large", "extraLarge"] as const;

export interface AccessibilitySettings {
  motion: (typeof MOTION)[number];
  contrast: (typeof CONTRAST)[number];
  enhancedFocus: boolean;
  linkUnderlines: boolean;
  largerTouchTargets: boolean;
  fontScale: (typeof FONT_SCALE)[number];
  reduceTransparency: boolean;
  showKeyboardShortcuts: boolean;
}

/**
 * Compares without conversion, so a motion of "slow" or undefined gives `choices[0]`, which is
 * "system". The tuple type rules out an empty list.
 */
const oneOf = <Choice>(choices: readonly [Choice, ...Choice[]], value: unknown): Choice =>
  choices.find((choice) => choice === value) ?? choices[0];

/** Fills missing or invalid settings with the defaults. */
export function normalizeAccessibilitySettings(value?: unknown): AccessibilitySettings {
  const stored = fieldsOf(value);
  // Only a stored `true` switches a setting on: "true" and 1 count as off.
  return {
    motion: oneOf(MOTION, stored.motion),
    contrast: oneOf(CONTRAST, stored.contrast),
    enhancedFocus: stored.enhancedFocus === true,
    linkUnderlines: stored.linkUnderlines === true,
    largerTouchTargets: stored.largerTouchTargets === true,
    fontScale: oneOf(FONT_SCALE, stored.fontScale),
    reduceTransparency: stored.reduceTransparency === true,
    showKeyboardShortcuts: stored.showKeyboardShortcuts === true,
  };
}

/**
 * Runs while the module loads, so it has to stay below the lists and `oneOf`, which can't be used
 * before they are set.
 */
export const DEFAULT_ACCESSIBILITY_SETTINGS: Readonly<AccessibilitySettings> = normalizeAccessibilitySettings();

export const resolveReducedMotion = (
  systemPrefersReduced: boolean,
  preference: AccessibilitySettings["motion"],
): boolean => (preference === "system" ? systemPrefersReduced : preference === "reduce");

export const resolveHighContrast = (
  systemPrefersMoreContrast: boolean,
  preference: AccessibilitySettings["contrast"],
): boolean => (preference === "system" ? systemPrefersMoreContrast : preference === "increased");
