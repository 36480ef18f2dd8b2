import { deliverOAuthCallbackUrl } from "../../auth/browser-sign-in";
import { deliverWebAuthnCallbackUrl } from "../../auth/passkey-bridge";
import {
  deliverIntegrationCallbackUrl,
  tryDeliverPendingCalendarFromAuthCallback,
  tryDeliverPendingIntegrationFromAuthCallback,
} from "../connect/deliver";
import { deliverAppLinkUrl } from "./app-link";
import { deliverStaffImpersonationUrl } from "./impersonation-link";
import { deliverOAuthConsentLinkUrl, deliverSlackAccountLinkUrl } from "./secret-links";

/** Each function returns true if it has handled the link. The first one that does is the last to be called. */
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

export function deliverTarnivexProtocolUrl(address: string): void {
  LINK_HANDLERS.some((claims) => claims(address));
}
