/*
 * Feeds null, a string and a partly valid object to the normalizer, and expects complete settings
 * each time, without unknown fields such as `more`.
 */
import { expect, it } from "vitest";
import { DEFAULT_ACCESSIBILITY_SETTINGS, normalizeAccessibilitySettings } from "./accessibility";

it.each([
  [null, {}],
  ["broken", {}],
  [
    { motion: "slow", enhancedFocus: true, fontScale: "extraLarge", more: 1 },
    { enhancedFocus: true, fontScale: "extraLarge" },
  ],
])("fills in what is missing in stored accessibility settings: %o", (stored, kept) =>
  expect(normalizeAccessibilitySettings(stored)).toEqual({ ...DEFAULT_ACCESSIBILITY_SETTINGS, ...kept }),
);
