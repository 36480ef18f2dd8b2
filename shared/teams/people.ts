type DisplayName = string | null | undefined;

/** An empty display name is ignored. */
export const resolveUserPrimaryLabel = (displayName: DisplayName, username: string): string =>
  displayName?.trim() ? displayName : username;

export const resolveUserHandle = (username: string): string => `@${username}`;

export function resolveUserInitials(displayName: DisplayName, username: string): string {
  const label = resolveUserPrimaryLabel(displayName, username);
  const words = label.split(/\s+/).filter(Boolean);
  const [first, last] = [words.at(0), words.at(-1)];
  const initials = words.length > 1 && first && last ? first.charAt(0) + last.charAt(0) : label.slice(0, 2);
  return initials.toUpperCase();
}

export const memberInitials = (displayName: DisplayName, username?: string | null): string =>
  resolveUserInitials(displayName, username ?? "") || "?";
