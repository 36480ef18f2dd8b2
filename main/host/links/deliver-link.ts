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

/** Each claims a link by answering true. The first that does ends the search. */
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
