import { shouldPromptEmailVerification } from "@shared/account/email-verification";
import type { UserProfile } from "@shared/account/profile";
import { isDataFetchPaused } from "../../data/fetch-pause";
import { useDocumentPolling } from "../../data/polling";

export const UNVERIFIED_PROFILE_POLL_MS = 15_000;

/** An address is verified in the browser, and no event tells of it. */
export function useEmailVerificationSessionSync(
  user: UserProfile | null,
  hasPassword: boolean,
  loaded: boolean,
  reloadUserProfile: () => Promise<void>,
): void {
  useDocumentPolling(
    // After a failure the next turn tries again.
    () => isDataFetchPaused() || reloadUserProfile().catch(() => {}),
    UNVERIFIED_PROFILE_POLL_MS,
    loaded && shouldPromptEmailVerification(user, hasPassword),
  );
}
