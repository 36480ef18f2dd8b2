import type { CustomScheme, Privileges, Protocol } from "electron";
import type { Part } from "./part";

/**
 * The browser can't learn new schemes, so this address stands for that of the client's interface. It is always the
 * same, so that stored data is still there at the next start.
 */
export const INTERFACE_HOST = "tarnivex.localhost";
export const INTERFACE_ORIGIN = `http://${INTERFACE_HOST}`;

type Handler = (request: Request) => Response | Promise<Response>;

let privileged: readonly CustomScheme[] | null = null;
let isAppReady = false;
const handlers = new Map<string, Handler>();

export const protocol = {
  registerSchemesAsPrivileged(schemes: CustomScheme[]): void {
    if (isAppReady || privileged) {
      throw new Error("protocol.registerSchemesAsPrivileged can only be called once, before the app is ready");
    }
    privileged = schemes;
  },
  handle(scheme: string, handler: Handler): void {
    if (!isAppReady || handlers.has(scheme)) {
      throw new Error(`Failed to register protocol: ${scheme}`);
    }
    handlers.set(scheme, handler);
  },
};
protocol satisfies Part<Protocol, "handle" | "registerSchemesAsPrivileged">;

/** From now on, schemes can be handled, but not registered. */
export function noteAppReady(): void {
  isAppReady = true;
}

/** In Electron, windows, sessions and screens only exist once the app is ready. */
export function requireReady(name: string): void {
  if (!isAppReady) {
    throw new Error(`${name} can't be used before the app is ready`);
  }
}

/** What the browser's address for the interface stands for. */
let own: { origin: string; handler: Handler; privileges: Privileges } | null = null;

/** Returns the address that the browser has to open for one of the client. */
export function toBrowserAddress(url: string): string {
  const [, origin = "", scheme = ""] = /^(([^:/]+):\/\/[^/?#]*)/.exec(url) ?? [];
  if (/^https?$/.test(scheme)) {
    return url;
  }
  const handler = handlers.get(scheme);
  const privileges = privileged?.find((known) => known.scheme === scheme)?.privileges;
  if (!handler || !privileges?.standard || !privileges.secure) {
    throw new Error(`ERR_FAILED (-2) loading '${url}': only standard and secure schemes with a handler can be opened`);
  }
  own = { origin, handler, privileges };
  return INTERFACE_ORIGIN + url.slice(origin.length);
}

/** Returns the address that the main process knows for one of the browser. */
export const toClientAddress = (url: string): string =>
  own && url.startsWith(`${INTERFACE_ORIGIN}/`) ? own.origin + url.slice(INTERFACE_ORIGIN.length) : url;

/** Asks the client's handler. Returns null if the page isn't allowed to fetch from the scheme. */
export async function answerFromClient(url: string, method: string, isFetch: boolean): Promise<Response | null> {
  if (!own || (isFetch && !own.privileges.supportFetchAPI)) {
    return null;
  }
  return own.handler(new Request(url, { method }));
}
