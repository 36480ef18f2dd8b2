import { readStoredText, writeStoredText } from "../../../base/stored-text";
import type { TaskGroupBy } from "../../model/grouping";
import { TIMELINE_ZOOMS, type TimelineZoom } from "./range";

const GROUPINGS: readonly TaskGroupBy[] = ["status", "assignee", "priority", "date", "category", "none"];

const keyOf = (projectId: string, name: "zoom" | "deps" | "groupBy") => `tvx.project.${projectId}.${name}`;

export function readProjectZoom(projectId: string): TimelineZoom {
  const stored = readStoredText(keyOf(projectId, "zoom"));
  return TIMELINE_ZOOMS.find((zoom) => zoom === stored) ?? "month";
}

export const writeProjectZoom = (projectId: string, zoom: TimelineZoom): void =>
  writeStoredText(keyOf(projectId, "zoom"), zoom);

export const readProjectDepsVisible = (projectId: string): boolean => readStoredText(keyOf(projectId, "deps")) !== "0";

export const writeProjectDepsVisible = (projectId: string, visible: boolean): void =>
  writeStoredText(keyOf(projectId, "deps"), visible ? "1" : "0");

export function readProjectGroupBy(projectId: string): TaskGroupBy {
  const stored = readStoredText(keyOf(projectId, "groupBy"));
  return GROUPINGS.find((groupBy) => groupBy === stored) ?? "status";
}

export const writeProjectGroupBy = (projectId: string, groupBy: TaskGroupBy): void =>
  writeStoredText(keyOf(projectId, "groupBy"), groupBy);
