/** Returns "#" and six lower-case digits, or null if the text isn't a colour. */
export function normalizeHexColor(text: string): string | null {
  const digits = text.trim().toLowerCase().replace(/^#/, "");
  return /^[0-9a-f]{6}$/.test(digits) ? `#${digits}` : null;
}

/** The colours offered for personal items. Habits start with the first one, goals with the second. */
export const PERSONAL_ACCENT_COLORS = ["#0d9488", "#2563eb", "#7c3aed", "#db2777", "#ea580c", "#ca8a04"] as const;

/** An invalid colour becomes black. */
export function hexAlpha(hex: string, alpha: number): string {
  const digits = hex.replace("#", "");
  const value = Number(`0x${digits.length === 3 ? digits.replace(/./g, "$&$&") : digits}`) || 0;
  return `rgba(${(value >> 16) & 255},${(value >> 8) & 255},${value & 255},${alpha})`;
}
