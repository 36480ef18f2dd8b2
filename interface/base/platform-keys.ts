import { t } from "./i18n";

export const isMacPlatform = (): boolean => window.app?.platform === "darwin";

export const platformModifierLabel = (mac: boolean): string => (mac ? "⌘" : t("Ctrl"));

/** "⌘" or "Ctrl", as on the keyboard of this system. */
export const getPlatformModifierKey = (): string => platformModifierLabel(isMacPlatform());
