import type { UpdateStatus } from "@shared/updates";
import { expect, it, vi } from "vitest";
import { getUpdaterStatus, mergeUpdateStatus, setUpdaterStatus, statusListeners } from "./status";

const at = "2026-12-26T09:00:00.000Z";
const STATUSES: Record<string, UpdateStatus> = {
  idle: { state: "idle" },
  checking: { state: "checking" },
  none: { state: "not-available", checkedAt: at },
  available: { state: "available", version: "1.1.0", checkedAt: at },
  newer: { state: "available", version: "1.2.0", checkedAt: at },
  downloading: { state: "downloading", percent: 40, transferred: 40, total: 100 },
  downloaded: { state: "downloaded", version: "1.1.0" },
  installing: { state: "installing", version: "1.1.0" },
  error: { state: "error", message: "Out of reach" },
};

it.each([
  ["idle", "idle checking none available newer downloading downloaded installing error"],
  ["error", "idle checking none available newer downloading downloaded installing error"],
  ["downloading", "downloading downloaded installing error"],
  ["downloaded", "newer downloaded installing error"],
  ["installing", "downloaded installing error"],
])("the status of an update can change from %s only to: %s", (current, taken) => {
  const before = STATUSES[current] ?? { state: "idle" };
  const followers = Object.entries(STATUSES).filter(([, next]) => mergeUpdateStatus(before, next) === next);
  expect(followers.map(([name]) => name).join(" ")).toBe(taken);
});

it("reports each change of the updater's status once", () => {
  const heard = vi.fn();
  statusListeners.add(heard);
  setUpdaterStatus({ state: "checking" });
  setUpdaterStatus({ state: "checking" });
  setUpdaterStatus({ state: "downloaded", version: "1.1.0" });
  setUpdaterStatus({ state: "checking" });
  expect(heard.mock.calls.map(([{ state }, before]) => [before.state, state])).toEqual([
    ["idle", "checking"],
    ["checking", "downloaded"],
  ]);
  setUpdaterStatus({ state: "idle" }, true);
  expect(getUpdaterStatus()).toEqual({ state: "idle" });
});
