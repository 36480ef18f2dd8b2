import { isDeepStrictEqual } from "node:util";
import { readErrorMessage } from "@shared/errors/read-error";
import type { UpdateStatus } from "@shared/updates";
import { getMainWindow } from "../../base/main-window";
import { push } from "../../base/push";

type State = UpdateStatus["state"];

/** The states that may follow while an update is under way. After any other state, all may follow. */
const FOLLOWING: Readonly<Partial<Record<State, readonly State[]>>> = {
  downloading: ["downloading", "downloaded", "installing", "error"],
  downloaded: ["downloaded", "installing", "available", "error"],
  installing: ["installing", "downloaded", "error"],
};

export function mergeUpdateStatus(current: UpdateStatus, next: UpdateStatus): UpdateStatus {
  const isHereAlready =
    current.state === "downloaded" && next.state === "available" && next.version === current.version;
  const follows = FOLLOWING[current.state]?.includes(next.state) ?? true;
  return follows && !isHereAlready ? next : current;
}

let current: UpdateStatus = { state: "idle" };

export const getUpdaterStatus = (): UpdateStatus => current;

type StatusListener = (status: UpdateStatus, before: UpdateStatus) => void;

/** Called after every change, in the order in which they were added. */
export const statusListeners = new Set<StatusListener>();

/** Ignores a status that can't follow the current one, unless `force` is set. */
export function setUpdaterStatus(next: UpdateStatus, force = false): void {
  const before = current;
  const status = force ? next : mergeUpdateStatus(before, next);
  if (isDeepStrictEqual(before, status)) {
    return;
  }
  current = status;
  push(getMainWindow(), "updater:status", status);
  for (const listener of statusListeners) {
    listener(status, before);
  }
}

export function setUpdaterFailure(failure: unknown, source: "check" | "download"): void {
  const message = readErrorMessage(failure) ?? `Update ${source} failed`;
  setUpdaterStatus({ state: "error", message, source, checkedAt: new Date().toISOString() }, true);
}
