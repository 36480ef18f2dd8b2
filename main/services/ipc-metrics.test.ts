import { expect, it } from "vitest";
import { formatIpcMetricsReport } from "./ipc-metrics";

it("lists the most frequent requests first for developers", () => {
  const counts = new Map([
    ["auth:getSession", 3],
    ["tasks:list", 9],
  ]);
  expect(formatIpcMetricsReport(counts)).toBe(
    [
      "[ipc-metrics] 12 calls / 60s",
      "  channel          calls  share   volume",
      "  ---------------  -----  -----   ----------------",
      "  tasks:list           9    75%  ################",
      "  auth:getSession      3    25%  #####",
    ].join("\n"),
  );
  expect(formatIpcMetricsReport(new Map())).toBeNull();
});
