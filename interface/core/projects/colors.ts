import { normalizeHexColor } from "../../kit/colors/color";

export const DEFAULT_PROJECT_COLOR = "#6366f1";

/** The names are English in every language. */
export const PROJECT_COLOR_OPTIONS = [
  { name: "Indigo", color: DEFAULT_PROJECT_COLOR },
  { name: "Violet", color: "#8b5cf6" },
  { name: "Blue", color: "#3b82f6" },
  { name: "Teal", color: "#14b8a6" },
  { name: "Green", color: "#10b981" },
  { name: "Amber", color: "#f59e0b" },
  { name: "Red", color: "#ef4444" },
  { name: "Pink", color: "#ec4899" },
  { name: "Slate", color: "#64748b" },
] as const;

export const projectColorName = (color: string): string =>
  PROJECT_COLOR_OPTIONS.find((option) => option.color === color.toLowerCase())?.name ?? "Custom";

/** Returns a usable colour, because a stored one may be any text. */
export const drawnProjectColor = (color: string): string =>
  /^#[0-9a-f]{3}$/i.test(color) ? color : (normalizeHexColor(color) ?? DEFAULT_PROJECT_COLOR);
