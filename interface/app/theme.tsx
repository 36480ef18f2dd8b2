import { type ReactNode, useMemo, useState } from "react";
import { useTranslation } from "./i18n";
import { provided } from "./provided";
import { readStoredText, writeStoredText } from "./stored-text";

const STORAGE_KEY = "tarnivex.theme";

export type ThemePreference = "light" | "dark" | "system";

export function readThemePreference(): ThemePreference {
  const stored = readStoredText(STORAGE_KEY);
  return stored === "light" || stored === "dark" ? stored : "system";
}

export const writeThemePreference = (preference: ThemePreference) => writeStoredText(STORAGE_KEY, preference);

/** Without the attribute the style sheets follow the system, also when it changes. */
export function applyThemePreference(preference: ThemePreference): void {
  if (preference === "system") {
    delete document.documentElement.dataset.theme;
  } else {
    document.documentElement.dataset.theme = preference;
  }
}

export const THEME_PREFERENCE_LABELS = { light: "Light", dark: "Dark", system: "System" };

interface Theme {
  preference: ThemePreference;
  setPreference: (next: ThemePreference) => void;
  label: string;
}

export const [ThemeContext, useThemePreference] = provided<Theme>("useThemePreference", "ThemeProvider");

export function ThemeProvider({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  const [preference, setState] = useState(readThemePreference);
  const theme = useMemo(
    () => ({
      preference,
      setPreference(next: ThemePreference) {
        writeThemePreference(next);
        applyThemePreference(next);
        setState(next);
      },
      label: t(THEME_PREFERENCE_LABELS[preference]),
    }),
    [preference, t],
  );
  return <ThemeContext value={theme}>{children}</ThemeContext>;
}
