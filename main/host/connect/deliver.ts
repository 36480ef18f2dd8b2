import { parseOAuthCallbackUrl } from "../../auth/browser-sign-in";
import type { ConnectFlow } from "./connect-flow";
import { CALENDAR_PROVIDER_FLOWS, CLOUD_PROVIDER_FLOWS, TOOL_FLOWS } from "./providers";

const FLOWS = [CLOUD_PROVIDER_FLOWS, TOOL_FLOWS, CALENDAR_PROVIDER_FLOWS].flatMap((flows) =>
  Object.values<Pick<ConnectFlow<never>, "deliver">>(flows),
);

export const deliverIntegrationCallbackUrl = (address: string): boolean => FLOWS.some((flow) => flow.deliver(address));

/** Google and Microsoft may send their answer the way of a sign-in, from which only the state tells it apart. */
const fromSignInCallback =
  (flows: Record<string, Pick<ConnectFlow<never>, "expectedState" | "settle">>) =>
  (address: string): boolean => {
    if (!parseOAuthCallbackUrl(address)) {
      return false;
    }
    const query = new URL(address).searchParams;
    const state = query.get("state");
    const waiting = Object.values(flows).filter((flow) => flow.expectedState() !== null);
    const [flow, other] = state ? waiting.filter((one) => one.expectedState() === state) : waiting;
    // A refusal without a state could be meant for either of two.
    return flow !== undefined && other === undefined && flow.settle(query);
  };

export const tryDeliverPendingIntegrationFromAuthCallback = fromSignInCallback(CLOUD_PROVIDER_FLOWS);
export const tryDeliverPendingCalendarFromAuthCallback = fromSignInCallback(CALENDAR_PROVIDER_FLOWS);
