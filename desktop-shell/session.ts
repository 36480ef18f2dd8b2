import type { HeadersReceivedResponse, OnHeadersReceivedListenerDetails } from "electron";
import { setDisplayMediaRequestHandler, setPermissionRequestHandler } from "./permissions";

type Details = Pick<OnHeadersReceivedListenerDetails, "url" | "method" | "resourceType" | "statusCode"> & {
  responseHeaders: Record<string, string[]>;
};

/** A method, so that it also takes listeners that are written for the whole of Electron's details. */
interface HeadersListener {
  run(details: Details, callback: (response: HeadersReceivedResponse) => void): void;
}

let headersListener: HeadersListener["run"] | null = null;

/** One listener at a time, for all addresses. */
function onHeadersReceived(listener: HeadersListener["run"] | null): void {
  headersListener = listener;
}

export const session = {
  /** Keeps nothing. Only the interface's origin is granted permissions here, so these handlers are never asked. */
  fromPartition: () => ({ setPermissionRequestHandler() {}, setPermissionCheckHandler() {} }),
  defaultSession: { webRequest: { onHeadersReceived }, setDisplayMediaRequestHandler, setPermissionRequestHandler },
};

/** The headers with which a response reaches the page; null when it may not. */
export function passHeaders(details: Details): Promise<Record<string, string | string[]> | null> {
  return new Promise((resolve) => {
    if (!headersListener) {
      resolve(details.responseHeaders);
      return;
    }
    headersListener(details, ({ cancel, responseHeaders }) => {
      resolve(cancel ? null : (responseHeaders ?? details.responseHeaders));
    });
  });
}
