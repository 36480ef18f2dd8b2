import type { Protocol } from "devtools-protocol";
import { ipcMain } from "./ipc-main";
import { CAPTURE_CHANNEL } from "./messages";

/** Methods, so that they also take handlers that are written for the whole of Electron's arguments. */
interface Handlers {
  permission(page: unknown, permission: string, answer: (granted: boolean) => void): void;
  capture(request: object, answer: (streams: { video?: object } | null) => void): void;
}

const grantAll: Handlers["permission"] = (_page, _permission, answer) => answer(true);
const refuse: Handlers["capture"] = (_request, answer) => answer(null);
let askPermission = grantAll;
let askCapture = refuse;

export function setPermissionRequestHandler(handler: Handlers["permission"] | null): void {
  askPermission = handler ?? grantAll;
}

export function setDisplayMediaRequestHandler(handler: Handlers["capture"] | null): void {
  askCapture = handler ?? refuse;
}

/** By Electron's names for them. */
const PERMISSIONS: Readonly<Record<string, Protocol.Browser.PermissionType[]>> = {
  media: ["audioCapture", "videoCapture"],
  geolocation: ["geolocation"],
  notifications: ["notifications"],
};

/** The browser wants to know before the page asks. Only a screen is asked for each time. Electron never asks about loopback. */
export function grantedPermissions(): Protocol.Browser.PermissionType[] {
  const granted: Protocol.Browser.PermissionType[] = ["displayCapture", "loopbackNetwork"];
  for (const [permission, names] of Object.entries(PERMISSIONS)) {
    askPermission(null, permission, (given) => granted.push(...(given ? names : [])));
  }
  return granted;
}

const idOf = (source: object | undefined) => (source && "id" in source ? source.id : null);

ipcMain.handle(
  CAPTURE_CHANNEL,
  () => new Promise((resolve) => askCapture({}, (streams) => resolve(idOf(streams?.video)))),
);
