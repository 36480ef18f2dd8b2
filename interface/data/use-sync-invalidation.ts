import { readField } from "@shared/common/read-field";
import { useEffect } from "react";
import { useLatest } from "../base/use-latest";
import type { SubscribeDataChanged } from "./data-events";
import { isDataFetchPaused } from "./fetch-pause";

/** "stale" reloads what is no longer fresh, unless the event itself forces; the others reload always. */
export type InvalidationMode = "stale" | "force" | "cache-bust";

export interface SyncInvalidationOptions<Detail> {
  enabled?: boolean;
  mode?: InvalidationMode;
  /** Whether the change concerns the caller. */
  shouldHandle?: (detail?: Detail) => boolean;
}

const forces = (detail: unknown): boolean => readField(detail, "force") === true;

/** What changes while fetching is paused is not made up for. */
export function useSyncInvalidation<Detail>(
  onInvalidate: (options: { force: boolean }, detail?: Detail) => unknown,
  subscribe: SubscribeDataChanged<Detail> | undefined,
  { enabled = true, mode = "stale", shouldHandle }: SyncInvalidationOptions<Detail> = {},
): void {
  const latest = useLatest({ onInvalidate, shouldHandle });
  const modeForces = mode !== "stale";
  useEffect(() => {
    if (!enabled) {
      return;
    }
    return subscribe?.((detail) => {
      const { onInvalidate, shouldHandle } = latest.current;
      if (!isDataFetchPaused() && shouldHandle?.(detail) !== false) {
        onInvalidate({ force: modeForces || forces(detail) }, detail);
      }
    });
  }, [latest, subscribe, enabled, modeForces]);
}
