import { app } from "electron";

const METRICS_WINDOW_MS = 60_000;
const BAR_WIDTH = 16;
const MAX_NAME_WIDTH = 36;

const renderBar = (count: number, maxCount: number): string =>
  count > 0 && maxCount > 0 ? "#".repeat(Math.max(1, Math.round((count / maxCount) * BAR_WIDTH))) : "";

export function formatIpcMetricsReport(counts: ReadonlyMap<string, number>): string | null {
  const rows = [...counts].sort(([, one], [, other]) => other - one);
  const total = rows.reduce((sum, [, count]) => sum + count, 0);
  if (total === 0) {
    return null;
  }
  const highest = rows[0]?.[1] ?? 0;
  const longest = Math.max("channel".length, ...rows.map(([channel]) => channel.length));
  const nameWidth = Math.min(MAX_NAME_WIDTH, longest);
  return [
    `[ipc-metrics] ${total} calls / ${METRICS_WINDOW_MS / 1000}s`,
    `  ${"channel".padEnd(nameWidth)}  calls  share   volume`,
    `  ${"-".repeat(nameWidth)}  -----  -----   ${"-".repeat(BAR_WIDTH)}`,
    ...rows.map(([channel, count]) => {
      const share = Math.round((count / total) * 100);
      const figures = `${String(count).padStart(5)}  ${String(share).padStart(4)}%`;
      return `  ${channel.padEnd(nameWidth)}  ${figures}  ${renderBar(count, highest)}`;
    }),
  ].join("\n");
}

const counts = new Map<string, number>();
let windowStart = Date.now();

/** Logs once a minute which requests the interface makes most, for developers. */
export function noteIpcMetric(channel: string): void {
  if (app.isPackaged) {
    return;
  }
  if (Date.now() - windowStart >= METRICS_WINDOW_MS) {
    const report = formatIpcMetricsReport(counts);
    if (report) {
      console.log(report);
    }
    counts.clear();
    windowStart = Date.now();
  }
  counts.set(channel, (counts.get(channel) ?? 0) + 1);
}
