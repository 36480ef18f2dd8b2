import { readStoredText, writeStoredText } from "../../../base/stored-text";
import { TIMELINE_ZOOMS, type TimelineZoom } from "./range";

const zoomKey = (projectId: string) => `tvx.project.${projectId}.zoom`;

export function readProjectZoom(projectId: string): TimelineZoom {
  const stored = readStoredText(zoomKey(projectId));
  return TIMELINE_ZOOMS.find((zoom) => zoom === stored) ?? "month";
}

export const writeProjectZoom = (projectId: string, zoom: TimelineZoom): void =>
  writeStoredText(zoomKey(projectId), zoom);
