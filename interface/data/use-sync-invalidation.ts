import { readField } from "@shared/common/read-field";
import { useEffect } from "react";
import { useLatest } from "../base/use-latest";
import type { SubscribeDataChanged } from "./data-events";
import { isDataFetchPaused } from "./fetch-pause";
import { subscribeEventsMissed, subscribeSessionRecovery } from "./session-buses";

/** "stale" reloads only data that is no longer fresh, unless the event forces it. "force" always reloads. */
type InvalidationMode = "stale" | "force";

export interface SyncInvalidationOptions<Detail> {
  enabled?: boolean;
  mode?: InvalidationMode;
  /** Whether a change concerns the caller. */
  shouldHandle?: (detail?: Detail) => boolean;
}

const forces = (detail: unknown): boolean => readField(detail, "force") === true;

/**
 * Reloads when data has changed. After a gap in the event stream or a pause of fetching, everything counts as changed.
 */
export function useSyncInvalidation<Detail>(
  onInvalidate: (options: { force: boolean }, detail?: Detail) => unknown,
  subscribe: SubscribeDataChanged<Detail> | undefined,
  { enabled = true, mode = "stale", shouldHandle }: SyncInvalidationOptions<Detail> = {},
): void {
  const latest = useLatest({ onInvalidate, shouldHandle });
  const modeForces = mode !== "stale";
  useEffect(() => {
    if (!enabled || !subscribe) {
      return;
    }
    let isBehind = false;
    const catchUp = () => {
      isBehind = isDataFetchPaused();
      if (!isBehind) {
        latest.current.onInvalidate({ force: true });
      }
    };
    const ends = [
      subscribe((detail) => {
        const { onInvalidate, shouldHandle } = latest.current;
        if (shouldHandle?.(detail) === false) {
          return;
        }
        if (isDataFetchPaused()) {
          isBehind = true;
        } else {
          onInvalidate({ force: modeForces || forces(detail) }, detail);
        }
      }),
      subscribeEventsMissed(catchUp),
      subscribeSessionRecovery(() => isBehind && catchUp()),
    ];
    return () => {
      for (const end of ends) {
        end();
      }
    };
  }, [latest, subscribe, enabled, modeForces]);
}
