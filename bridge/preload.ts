import type { Unexposed } from "@shared/ipc/bridge";
import { REQUEST_NAMES } from "@shared/ipc/request-names";
import type { RequestGroup } from "@shared/ipc/requests";
import { contextBridge } from "electron/renderer";
import { debugApi } from "./debug-api";
import { isDebugging } from "./debug-calls";
import { EXTRAS } from "./extras";
import { noteBridgeRateLimitUntil, requests, subscribe } from "./invoke";

subscribe("app:rateLimited", ({ backoffUntilMs }) => noteBridgeRateLimitUntil(backoffUntilMs));

const UNEXPOSED: ReadonlySet<string> = new Set<Unexposed>(["window", "attachments"]);

const isGroup = (name: string): name is RequestGroup => Object.hasOwn(REQUEST_NAMES, name);

for (const name of Object.keys(REQUEST_NAMES).filter(isGroup)) {
  if (!UNEXPOSED.has(name)) {
    contextBridge.exposeInMainWorld(name, { ...requests(name), ...Reflect.get(EXTRAS, name) });
  }
}

if (isDebugging) {
  contextBridge.exposeInMainWorld("debug", debugApi);
}
