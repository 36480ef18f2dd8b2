import { clamp } from "@shared/common/clamp";
import { readStoredText, writeStoredText } from "../../base/stored-text";
import type { PaneSizePreset } from "./pane-size";

/** What a window keeps for the rest when a pane is as high as it gets. */
const VIEWPORT_RESERVE = 120;

/** In whole pixels; what is no number gives the default. */
export const clampPaneSize = (size: number, { defaultSize, minSize, maxSize }: PaneSizePreset): number =>
  Number.isFinite(size) ? clamp(Math.round(size), minSize, maxSize) : defaultSize;

/** A pane may be as high as its window allows, a wide one as wide as it likes. */
export function clampWithViewport(size: number, preset: PaneSizePreset): number {
  const room = preset.axis === "vertical" ? window.innerHeight - VIEWPORT_RESERVE : preset.maxSize;
  return Math.min(clamp(room, preset.minSize, preset.maxSize), clampPaneSize(size, preset));
}

/** Also for a placeholder, which is to have the pane's own size. */
export function readPaneSize(preset: PaneSizePreset): number {
  const stored = readStoredText(preset.storageKey);
  return stored ? clampPaneSize(Number(stored), preset) : (preset.resolveDefaultSize?.() ?? preset.defaultSize);
}

export const writePaneSize = (preset: PaneSizePreset, size: number): void =>
  writeStoredText(preset.storageKey, String(clampPaneSize(size, preset)));
