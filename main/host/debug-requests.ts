import { app, shell } from "electron";
import { getMainWindow } from "../base/main-window";
import { ipcHandle } from "../services/handle";
import { isDebugMode } from "./debug-mode";

const toOneDecimal = (value: number) => Math.round(value * 10) / 10;
const toMegabytes = (bytes: number) => toOneDecimal(bytes / 1024 / 1024);

function readMetrics() {
  const { heapUsed, rss } = process.memoryUsage();
  const { electron, chrome, node } = process.versions;
  return {
    at: Date.now(),
    uptimeSec: Math.round(process.uptime()),
    mainHeapUsedMb: toMegabytes(heapUsed),
    mainRssMb: toMegabytes(rss),
    processes: app.getAppMetrics().map(({ pid, type, name, cpu, memory }) => ({
      pid,
      type,
      name: name ?? null,
      cpuPercent: toOneDecimal(cpu.percentCPUUsage),
      memoryKb: memory.workingSetSize,
    })),
    versions: { electron, chrome, node, app: app.getVersion() },
    userDataPath: app.getPath("userData"),
    apiBaseUrl: process.env.TARNIVEX_API_BASE_URL ?? null,
  };
}

function toggleDevTools(): void {
  const page = getMainWindow()?.webContents;
  if (page?.isDevToolsOpened()) {
    page.closeDevTools();
  } else {
    page?.openDevTools({ mode: "detach" });
  }
}

/** For the `debug` object in the developer tools, which only exists in debug runs. */
export function registerDebugHandlers(): void {
  if (!isDebugMode()) {
    return;
  }
  const run = (name: string, work: () => unknown) =>
    ipcHandle(`debug:${name}`, () => {
      void work();
      return null;
    });
  ipcHandle("debug:getMainMetrics", readMetrics);
  run("toggleDevTools", toggleDevTools);
  run("reloadRenderer", () => getMainWindow()?.webContents.reloadIgnoringCache());
  run("revealUserData", () => shell.openPath(app.getPath("userData")));
}
