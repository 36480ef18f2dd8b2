import { readField } from "@shared/common/read-field";
import { useEffect } from "react";
import { useLatest } from "../base/use-latest";
import type { SubscribeDataChanged } from "./data-events";
import { isDataFetchPaused } from "./fetch-pause";
import { subscribeEventsMissed, subscribeSessionRecovery } from "./session-buses";

/** "stale" reloads what is no longer fresh, unless the event itself forces; the others reload always. */
type InvalidationMode = "stale" | "force" | "cache-bust";

export interface SyncInvalidationOptions<Detail> {
  enabled?: boolean;
  mode?: InvalidationMode;
  /** Whether the change concerns the caller. */
  shouldHandle?: (detail?: Detail) => boolean;
}

const forces = (detail: unknown): boolean => readField(detail, "force") === true;

/** What it has missed, in a gap of the stream or a pause of fetching, is made up for as a change without a detail. */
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
