import { shouldPromptEmailVerification } from "@shared/account/email-verification";
import type { UserProfile } from "@shared/account/profile";
import { isDataFetchPaused } from "../../data/fetch-pause";
import { useDocumentPolling } from "../../data/polling";

export const UNVERIFIED_PROFILE_POLL_MS = 15_000;

/** Checks regularly whether the address was verified in the browser, because there is no event for it. */
export function useEmailVerificationSessionSync(
  user: UserProfile | null,
  hasPassword: boolean,
  loaded: boolean,
  reloadUserProfile: () => Promise<void>,
): void {
  useDocumentPolling(
    // After an error, the next interval tries again.
    () => isDataFetchPaused() || reloadUserProfile().catch(() => {}),
    UNVERIFIED_PROFILE_POLL_MS,
    loaded && shouldPromptEmailVerification(user, hasPassword),
  );
}
