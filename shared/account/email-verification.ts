import type { UserProfile } from "./profile";

/** Holds the address for which the user closed the banner. */
export const EMAIL_VERIFICATION_BANNER_DISMISSED_KEY = "tarnivex:email-verification-banner.dismissed";

type EmailOwner = Pick<UserProfile, "email" | "emailVerifiedAt">;

/** Users without a password signed in through a provider, which has already verified the address. */
export const shouldPromptEmailVerification = (user: EmailOwner | null | undefined, hasPassword: boolean): boolean =>
  Boolean(user && hasPassword && !user.emailVerifiedAt);

export const canRequestEmailChange = (user: EmailOwner | null | undefined, hasPassword: boolean): boolean =>
  Boolean(user?.emailVerifiedAt && hasPassword);

export const normalizeEmailForBannerDismiss = (email: string | null | undefined): string =>
  email?.trim().toLowerCase() ?? "";

/** The banner stays closed for one address. After a change of address it appears again. */
export function isEmailVerificationBannerDismissed(
  storedEmail: string | null | undefined,
  currentEmail: string | null | undefined,
): boolean {
  const stored = normalizeEmailForBannerDismiss(storedEmail);
  return stored !== "" && stored === normalizeEmailForBannerDismiss(currentEmail);
}

export function shouldShowEmailVerificationBanner(input: {
  user: EmailOwner | null | undefined;
  hasPassword: boolean;
  dismissedEmail: string | null | undefined;
}): boolean {
  const { user, hasPassword, dismissedEmail } = input;
  return (
    shouldPromptEmailVerification(user, hasPassword) && !isEmailVerificationBannerDismissed(dismissedEmail, user?.email)
  );
}
