import { isRateLimitBackoffActive } from "../base/rate-limit";

let sessionExpiryPaused = false;

/** While the user is asked to sign in again, every request would only fail. */
export function setSessionExpiryPaused(paused: boolean): void {
  sessionExpiryPaused = paused;
}

/** Whether requests are pointless right now. Every fetch and poll of the interface checks this first. */
export const isDataFetchPaused = (): boolean => sessionExpiryPaused || isRateLimitBackoffActive();
