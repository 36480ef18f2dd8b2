import { resolve } from "node:path";
import { app } from "electron";
import { registerLinuxProtocolHandler } from "./linux-scheme";

const SCHEME = "tarnivex";

type Deliver = (address: string) => void;

const early: string[] = [];
let deliver: Deliver = (address) => void early.push(address);

/** Sets what handles links. Links that arrived before are handled now. */
export function deliverLinksWith(next: Deliver): void {
  deliver = next;
  early.splice(0).forEach(next);
}

/** On Windows and Linux, a link arrives as an argument of a second launch. */
export function handleOAuthProtocolArgv(argv: readonly string[]): void {
  const address = argv.find((argument) => argument.toLowerCase().startsWith(`${SCHEME}://`));
  if (address) {
    deliver(address);
  }
}

export function registerOAuthProtocolHandlers(): void {
  const script = process.defaultApp ? process.argv[1] : undefined;
  if (script) {
    // In a development run, the system has to start Electron with this script.
    const args = [resolve(script)];
    if (process.platform === "win32") {
      app.removeAsDefaultProtocolClient(SCHEME, process.execPath, args);
    }
    app.setAsDefaultProtocolClient(SCHEME, process.execPath, args);
  } else {
    registerLinuxProtocolHandler();
    app.setAsDefaultProtocolClient(SCHEME);
  }
  app.on("open-url", (event, address) => {
    event.preventDefault();
    deliver(address);
  });
}
