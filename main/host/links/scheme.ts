import { resolve } from "node:path";
import { app } from "electron";
import { deliverOAuthCallbackUrl } from "../../auth/browser-sign-in";
import { deliverWebAuthnCallbackUrl } from "../../auth/passkey-bridge";
import {
  deliverIntegrationCallbackUrl,
  tryDeliverPendingCalendarFromAuthCallback,
  tryDeliverPendingIntegrationFromAuthCallback,
} from "../connect/deliver";
import { deliverAppLinkUrl } from "./app-link";
import { deliverStaffImpersonationUrl } from "./impersonation-link";
import { registerLinuxProtocolHandler } from "./linux-scheme";
import { deliverOAuthConsentLinkUrl, deliverSlackAccountLinkUrl } from "./secret-links";

const SCHEME = "tarnivex";

/** Handlers for links. The first one that returns true has handled the link. */
const LINK_HANDLERS: readonly ((address: string) => boolean)[] = [
  deliverAppLinkUrl,
  deliverOAuthConsentLinkUrl,
  deliverSlackAccountLinkUrl,
  deliverIntegrationCallbackUrl,
  tryDeliverPendingIntegrationFromAuthCallback,
  tryDeliverPendingCalendarFromAuthCallback,
  deliverWebAuthnCallbackUrl,
  deliverStaffImpersonationUrl,
  deliverOAuthCallbackUrl,
];

function deliverTarnivexProtocolUrl(address: string): void {
  LINK_HANDLERS.some((claims) => claims(address));
}

/** On Windows and Linux, a link arrives as an argument of a second launch. */
export function handleOAuthProtocolArgv(argv: readonly string[]): void {
  const address = argv.find((argument) => argument.toLowerCase().startsWith(`${SCHEME}://`));
  if (address) {
    deliverTarnivexProtocolUrl(address);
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
    deliverTarnivexProtocolUrl(address);
  });
}
