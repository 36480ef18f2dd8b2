import { expect, it, onTestFinished, vi } from "vitest";
import { retryLater } from "./retry-later";
import { subscribeSessionRecovery } from "./session-buses";
import { createStaleCache } from "./stale-cache";
import { runStaleResourceFetch } from "./stale-resource";

const PASSING = ["DATABASE_UNAVAILABLE", "INTERNAL_ERROR", "REQUEST_FAILED"];

it("loads again with growing pauses while the service is down, and soon again in the next outage", async () => {
  vi.useFakeTimers({ now: 0 });
  onTestFinished(() => void vi.useRealTimers());
  const cache = createStaleCache({ staleMs: 0, maxAgeMs: 0 });
  const seconds: number[] = [];
  const load = () =>
    runStaleResourceFetch({
      cache,
      key: "key",
      async fetcher() {
        seconds.push(Date.now() / 1000);
        throw { code: Date.now() < 300_000 ? PASSING[seconds.length % PASSING.length] : "FORBIDDEN" };
      },
    });
  onTestFinished(subscribeSessionRecovery(load));

  await load();
  retryLater();
  await vi.advanceTimersByTimeAsync(1_000_000);
  retryLater();
  await vi.advanceTimersByTimeAsync(5000);
  expect(seconds).toEqual([0, 5, 15, 35, 75, 155, 275, 395, 1005]);
});
