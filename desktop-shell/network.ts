import http from "node:http";
import https from "node:https";
import type { Net, Session } from "electron";
import type { Part } from "./part";

let online = true;

type RequestOptions = http.RequestOptions & { session?: Pick<Session, never>; redirect?: string };

/** Node's own request has everything that `electron-updater` needs from Electron's. */
function request({ session: _session, redirect: _redirect, ...options }: RequestOptions): http.ClientRequest {
  return (options.protocol === "https:" ? https : http).request(options);
}

export const net = { isOnline: () => online, request };
net satisfies Part<Net, "isOnline">;

export function noteOnline(next: boolean): void {
  online = next;
}
