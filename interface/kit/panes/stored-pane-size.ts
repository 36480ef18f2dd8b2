import { clamp } from "@shared/common/clamp";
import { readStoredText, writeStoredText } from "../../base/stored-text";
import type { PaneSizePreset } from "./pane-size";

/** The height that the rest of the window keeps when a pane is at its highest. */
const VIEWPORT_RESERVE = 120;

/** Rounds to whole pixels. An invalid size becomes the default. */
export const clampPaneSize = (size: number, { defaultSize, minSize, maxSize }: PaneSizePreset): number =>
  Number.isFinite(size) ? clamp(Math.round(size), minSize, maxSize) : defaultSize;

/** Limits heights to the window. Widths are only limited by the pane's own rules. */
export function clampWithViewport(size: number, preset: PaneSizePreset): number {
  const room = preset.axis === "vertical" ? window.innerHeight - VIEWPORT_RESERVE : preset.maxSize;
  return Math.min(clamp(room, preset.minSize, preset.maxSize), clampPaneSize(size, preset));
}

/** Also used by placeholders, so that they have the pane's size. */
export function readPaneSize(preset: PaneSizePreset): number {
  const stored = readStoredText(preset.storageKey);
  return stored ? clampPaneSize(Number(stored), preset) : (preset.resolveDefaultSize?.() ?? preset.defaultSize);
}

export const writePaneSize = (preset: PaneSizePreset, size: number): void =>
  writeStoredText(preset.storageKey, String(clampPaneSize(size, preset)));
