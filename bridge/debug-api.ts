import { ipcRenderer } from "electron/renderer";
import { getIpcLog, injected, type Override, overrides } from "./debug-calls";
import { noteBridgeRateLimitUntil } from "./invoke";

/** Sends a request directly to the main process. Delays and overrides that a developer has set don't apply. */
const ask = (name: string) => (): Promise<unknown> => ipcRenderer.invoke(`debug:${name}`);

const listOverrides = () => [...overrides].map(([channel, { kind }]) => ({ channel, kind }));

/** Functions for the console of the developer tools. */
export const debugApi = {
  getIpcLog,
  getMainMetrics: ask("getMainMetrics"),
  toggleDevTools: ask("toggleDevTools"),
  reloadRenderer: ask("reloadRenderer"),
  revealUserData: ask("revealUserData"),
  setOverride(channel: string, override: Override) {
    overrides.set(channel, override);
    return listOverrides();
  },
  clearOverride(channel: string) {
    overrides.delete(channel);
    return listOverrides();
  },
  clearAllOverrides() {
    overrides.clear();
    Object.assign(injected, { latencyMs: 0, failRate: 0, offline: false });
    return listOverrides();
  },
  listOverrides,
  setInjected({ latencyMs, failRate, offline }: Partial<typeof injected>) {
    injected.latencyMs = latencyMs ?? injected.latencyMs;
    injected.failRate = failRate ?? injected.failRate;
    injected.offline = offline ?? injected.offline;
    return { ...injected };
  },
  getInjected: () => ({ ...injected }),
  /** Acts as if the main process had sent this message. */
  emit(channel: string, payload: unknown) {
    ipcRenderer.emit(channel, {}, payload);
  },
  rateLimitFor(milliseconds: number) {
    noteBridgeRateLimitUntil(Date.now() + milliseconds);
  },
};
