import { resolve } from "node:path";
import { app } from "electron";
import { deliverAppLinkUrl } from "./app-link";

const SCHEME = "tarnivex";

/** Each claims a link by answering true. The first that does ends the search. */
const LINK_HANDLERS: readonly ((address: string) => boolean)[] = [deliverAppLinkUrl];

export function deliverTarnivexProtocolUrl(address: string): void {
  LINK_HANDLERS.some((claims) => claims(address));
}

/** On Windows and Linux links arrive as an argument of a launch. */
export function handleOAuthProtocolArgv(argv: readonly string[]): void {
  const address = argv.find((argument) => argument.toLowerCase().startsWith(`${SCHEME}://`));
  if (address) {
    deliverTarnivexProtocolUrl(address);
  }
}

export function registerOAuthProtocolHandlers(): void {
  const script = process.defaultApp ? process.argv[1] : undefined;
  if (script) {
    // The system has to start the shell with this script, not the bare shell.
    const args = [resolve(script)];
    if (process.platform === "win32") {
      app.removeAsDefaultProtocolClient(SCHEME, process.execPath, args);
    }
    app.setAsDefaultProtocolClient(SCHEME, process.execPath, args);
  } else {
    app.setAsDefaultProtocolClient(SCHEME);
  }
  app.on("open-url", (event, address) => {
    event.preventDefault();
    deliverTarnivexProtocolUrl(address);
  });
}
