import {
  type AccessibilitySettings,
  normalizeAccessibilitySettings,
  resolveHighContrast,
  resolveReducedMotion,
} from "@shared/account/accessibility";
import { parseJson } from "@shared/common/parse-json";
import { type ReactNode, useEffect, useMemo, useState } from "react";
import { mediaMatches, REDUCED_MOTION, readSystemPrefersReducedMotion } from "../base/motion";
import { provided } from "../base/provided";
import { readStoredText, writeStoredText } from "../base/stored-text";

const STORAGE_KEY = "tarnivex.accessibility";
const MORE_CONTRAST = "(prefers-contrast: more)";

/** "standard" is the smallest, not the default. */
export const TEXT_ZOOM: Readonly<Record<AccessibilitySettings["fontScale"], number>> = {
  standard: 0.92,
  system: 1,
  large: 1.12,
  extraLarge: 1.25,
};

export const resolveDesktopTextZoom = (fontScale: AccessibilitySettings["fontScale"]): number => TEXT_ZOOM[fontScale];

export const resolveDesktopDensity = (largerTouchTargets: boolean): "comfortable" | "compact" =>
  largerTouchTargets ? "comfortable" : "compact";

export const readSystemPrefersHighContrast = (): boolean => mediaMatches(MORE_CONTRAST);

export const readAccessibilitySettings = (): AccessibilitySettings =>
  normalizeAccessibilitySettings(parseJson(readStoredText(STORAGE_KEY)));

export const writeAccessibilitySettings = (settings: AccessibilitySettings): void =>
  writeStoredText(STORAGE_KEY, JSON.stringify(settings));

export const accessibilitySettingsHaveChanges = (draft: AccessibilitySettings, saved: AccessibilitySettings): boolean =>
  JSON.stringify(normalizeAccessibilitySettings(draft)) !== JSON.stringify(normalizeAccessibilitySettings(saved));

/** Writes the settings to the root element, where style sheets and animations read them. */
export function applyAccessibilitySettings(settings: AccessibilitySettings): void {
  const { dataset } = document.documentElement;
  const { motion, contrast, fontScale } = settings;
  dataset.reducedMotion = String(resolveReducedMotion(readSystemPrefersReducedMotion(), motion));
  dataset.contrast = resolveHighContrast(readSystemPrefersHighContrast(), contrast) ? "increased" : "standard";
  dataset.enhancedFocus = String(settings.enhancedFocus);
  dataset.linkUnderlines = settings.linkUnderlines ? "always" : "off";
  dataset.showKeyboardShortcuts = String(settings.showKeyboardShortcuts);
  dataset.density = resolveDesktopDensity(settings.largerTouchTargets);
  dataset.textSize = fontScale;
  window.app?.setTextZoom?.(resolveDesktopTextZoom(fontScale));
  if (motion !== "system") {
    dataset.animationsEnabled = String(motion === "full");
  }
}

/** Calls back whenever the system's own preferences change. */
export function syncAccessibilityMediaQueries(onChange: () => void): () => void {
  const queries = [REDUCED_MOTION, MORE_CONTRAST].map((query) => window.matchMedia?.(query));
  for (const query of queries) {
    query?.addEventListener("change", onChange);
  }
  return () => {
    for (const query of queries) {
      query?.removeEventListener("change", onChange);
    }
  };
}

/** Asks whether the system wants animations. If the user has chosen in the meantime, the answer is ignored. */
export async function syncAnimationSettings(): Promise<void> {
  const asked = window.app?.getAnimationSettings?.();
  if (!asked) {
    return;
  }
  const animationsEnabled = await asked.then(
    (answer) => answer.animationsEnabled,
    () => true,
  );
  if (readAccessibilitySettings().motion === "system") {
    document.documentElement.dataset.animationsEnabled = String(animationsEnabled);
  }
}

interface AccessibilityContextValue {
  settings: AccessibilitySettings;
  setSettings: (next: AccessibilitySettings) => void;
}

export const [AccessibilitySettingsContext, useAccessibilitySettings] = provided<AccessibilityContextValue>(
  "useAccessibilitySettings",
  "AccessibilitySettingsProvider",
);

export function AccessibilitySettingsRootProvider({ children }: { children: ReactNode }) {
  const [settings, setState] = useState(readAccessibilitySettings);
  const value = useMemo(
    () => ({
      settings,
      setSettings(next: AccessibilitySettings) {
        writeAccessibilitySettings(next);
        setState(next);
      },
    }),
    [settings],
  );

  useEffect(() => {
    applyAccessibilitySettings(settings);
    return syncAccessibilityMediaQueries(() => applyAccessibilitySettings(settings));
  }, [settings]);

  useEffect(() => {
    if (settings.motion === "system") {
      void syncAnimationSettings();
    }
  }, [settings.motion]);

  return <AccessibilitySettingsContext value={value}>{children}</AccessibilitySettingsContext>;
}
