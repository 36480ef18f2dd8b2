import { msg } from "@shared/i18n/msg";
import { type ReactNode, useMemo, useState } from "react";
import { t, useTranslation } from "../base/i18n";
import { provided } from "../base/provided";
import { readStoredText, writeStoredText } from "../base/stored-text";

const STORAGE_KEY = "tarnivex.theme";

export type ThemePreference = "light" | "dark" | "system";

export function readThemePreference(): ThemePreference {
  const stored = readStoredText(STORAGE_KEY);
  return stored === "light" || stored === "dark" ? stored : "system";
}

export const writeThemePreference = (preference: ThemePreference) => writeStoredText(STORAGE_KEY, preference);

/** Without the attribute, the style sheets follow the system. */
export function applyThemePreference(preference: ThemePreference): void {
  if (preference === "system") {
    delete document.documentElement.dataset.theme;
  } else {
    document.documentElement.dataset.theme = preference;
  }
  // Only decorative, so errors don't matter: it is refused while offline, and most systems don't have it.
  window.app?.setBackgroundMaterial?.("mica").catch(() => {});
}

/** The theme that is shown for a preference. */
export function resolveThemeAppearance(preference: ThemePreference, prefersDark = false): "light" | "dark" {
  if (preference !== "system") {
    return preference;
  }
  return prefersDark ? "dark" : "light";
}

const THEME_PREFERENCE_LABELS = { light: msg("Light"), dark: msg("Dark"), system: msg("System") };

export const THEME_OPTIONS = (["system", "light", "dark"] as const).map((value) => ({
  value,
  label: THEME_PREFERENCE_LABELS[value],
}));

export const themePreferenceLabel = (preference: ThemePreference): string => t(THEME_PREFERENCE_LABELS[preference]);

export const formatThemeToggleLabel = (shown: "light" | "dark"): string =>
  shown === "dark" ? t("Switch to light theme") : t("Switch to dark theme");

interface Theme {
  preference: ThemePreference;
  setPreference: (next: ThemePreference) => void;
  label: string;
}

export const [ThemeContext, useThemePreference] = provided<Theme>("useThemePreference", "ThemeProvider");

export function ThemeProvider({ children }: { children: ReactNode }) {
  useTranslation();
  const [preference, setState] = useState(readThemePreference);
  const label = themePreferenceLabel(preference);
  const theme = useMemo(
    () => ({
      preference,
      setPreference(next: ThemePreference) {
        writeThemePreference(next);
        applyThemePreference(next);
        setState(next);
      },
      label,
    }),
    [preference, label],
  );
  return <ThemeContext value={theme}>{children}</ThemeContext>;
}
