export const isMacPlatform = (): boolean => window.app?.platform === "darwin";

export const platformModifierLabel = (mac: boolean): string => (mac ? "⌘" : "Ctrl");

/** The key of shortcuts as it is printed on this machine's keyboard. */
export const getPlatformModifierKey = (): string => platformModifierLabel(isMacPlatform());
