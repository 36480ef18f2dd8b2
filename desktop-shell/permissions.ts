import type { Protocol } from "devtools-protocol";
import { ipcMain } from "./ipc-main";
import { CAPTURE_CHANNEL } from "./messages";

/** Declared as methods, so that handlers for Electron's complete arguments are accepted. */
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

/** The browser's names for permissions, by the names that Electron uses. */
const PERMISSIONS: Readonly<Record<string, Protocol.Browser.PermissionType[]>> = {
  media: ["audioCapture", "videoCapture"],
  geolocation: ["geolocation"],
  notifications: ["notifications"],
};

/** The browser needs the permissions before the page asks for them. Only screen captures are asked for each time. */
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
