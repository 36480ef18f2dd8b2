/** Null for 0, so that there is no badge. */
export const formatSidebarCount = (value: number): string | null =>
  value <= 0 ? null : value > 99 ? "99+" : String(value);
