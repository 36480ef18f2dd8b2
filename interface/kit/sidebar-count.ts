/** No badge at all for nothing. */
export const formatSidebarCount = (value: number): string | null =>
  value <= 0 ? null : value > 99 ? "99+" : String(value);
