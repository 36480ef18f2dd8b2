import { REQUEST_NAMES } from "@shared/ipc/request-names";
import { ipcMain } from "electron";

type Listener = Parameters<typeof ipcMain.handle>[1];

const interfacePages = new WeakSet<object>();

/** Allows a page to make requests. Requests use the session, so only the interface's own page may. */
export function answerRequestsOf(page: object): void {
  interfacePages.add(page);
}

export const isInterfacePage = (page: object): boolean => interfacePages.has(page);

const held = new Map<string, (listener: Listener) => void>();

/** Accepts every request of the bridge before the services are loaded. A request waits until `answerChannel` is called for it. */
export function holdRequests(): void {
  for (const [group, names] of Object.entries(REQUEST_NAMES)) {
    for (const name of Object.keys(names)) {
      const channel = `${group}:${name}`;
      const answerer = new Promise<Listener>((resolve) => held.set(channel, resolve));
      ipcMain.handle(channel, async (event, ...args) => (await answerer)(event, ...args));
    }
  }
}

export function answerChannel(channel: string, listener: Listener): void {
  const release = held.get(channel);
  if (release) {
    release(listener);
  } else {
    ipcMain.handle(channel, listener);
  }
}
