import { parseOAuthCallbackUrl } from "../../auth/browser-sign-in";
import type { ConnectFlow } from "./connect-flow";
import { CALENDAR_PROVIDER_FLOWS, CLOUD_PROVIDER_FLOWS, TOOL_FLOWS } from "./providers";

const FLOWS = [CLOUD_PROVIDER_FLOWS, TOOL_FLOWS, CALENDAR_PROVIDER_FLOWS].flatMap((flows) =>
  Object.values<Pick<ConnectFlow<never>, "deliver">>(flows),
);

export const deliverIntegrationCallbackUrl = (address: string): boolean => FLOWS.some((flow) => flow.deliver(address));

/**
 * Google and Microsoft may answer with the link of a sign-in. Only the `state` shows that it belongs to an integration.
 */
const fromSignInCallback =
  (flows: Record<string, Pick<ConnectFlow<never>, "settle">>) =>
  (address: string): boolean =>
    parseOAuthCallbackUrl(address) !== null &&
    Object.values(flows).some((flow) => flow.settle(new URL(address).searchParams));

export const tryDeliverPendingIntegrationFromAuthCallback = fromSignInCallback(CLOUD_PROVIDER_FLOWS);
export const tryDeliverPendingCalendarFromAuthCallback = fromSignInCallback(CALENDAR_PROVIDER_FLOWS);
