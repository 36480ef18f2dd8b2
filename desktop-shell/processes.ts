let lastUse = process.cpuUsage();
let lastAsked = performance.now();

/** Only measures the main process, because the browser takes some time to answer for the others. */
export function getAppMetrics() {
  const { user, system } = process.cpuUsage(lastUse);
  const now = performance.now();
  const percentCPUUsage = (user + system) / 10 / Math.max(1, now - lastAsked);
  lastUse = process.cpuUsage();
  lastAsked = now;
  const workingSetSize = Math.round(process.memoryUsage.rss() / 1024);
  return [
    {
      pid: process.pid,
      type: "Browser",
      creationTime: performance.timeOrigin,
      cpu: { percentCPUUsage, idleWakeupsPerSecond: 0 },
      memory: { workingSetSize, peakWorkingSetSize: process.resourceUsage().maxRSS },
    },
  ];
}
