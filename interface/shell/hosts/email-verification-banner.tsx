/*
 * Shows a reminder with a resend button while the user's address is unverified, and a toast once
 * it becomes verified. The outer component owns `shownTo`, and the inner note writes to it
 * whenever its visibility changes. The ref outlives the note, which unmounts as soon as the
 * profile has `emailVerifiedAt`, so the outer effect can still tell whether this user was looking
 * at the reminder.
 */
import {
  EMAIL_VERIFICATION_BANNER_DISMISSED_KEY,
  shouldShowEmailVerificationBanner,
} from "@shared/account/email-verification";
import type { UserProfile } from "@shared/account/profile";
import { useEffect, useRef, useState } from "react";
import { useAuth } from "../../auth/auth-context";
import { useEmailVerificationActions } from "../../auth/email-links/use-email-verification-actions";
import { useEmailVerificationSessionSync } from "../../auth/email-links/use-email-verification-session-sync";
import { useAuthMethods } from "../../auth/use-auth-methods";
import { useTranslation } from "../../base/i18n";
import { secondsUntil } from "../../base/time";
import { useTick } from "../../base/use-tick";
import { readScopedStorageItem, writeScopedStorageItem } from "../../data/scoped-storage";
import { Button } from "../../kit/button";
import { SidebarNoteShell } from "../../kit/sidebar-note";
import { useToast } from "../../kit/toasts/toast-provider";

export const EMAIL_VERIFICATION_RESEND_COOLDOWN_MS = 30_000;

/** A note in the sidebar for users whose e-mail address isn't verified. */
export function EmailVerificationBanner() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { user } = useAuth();
  const shownTo = useRef<string | null>(null);

  // Users who were verified from the start, or who dismissed the note, get no toast, because
  // `shownTo` is null for them. It is cleared before the toast, so a later change of the `user`
  // object doesn't show the toast again.
  useEffect(() => {
    if (user?.emailVerifiedAt && shownTo.current === user.id) {
      shownTo.current = null;
      toast.success(t("Email verified"));
    }
  }, [user, toast, t]);

  // Only users with an unverified address cause further requests.
  return user && !user.emailVerifiedAt && <UnverifiedNote key={user.id} user={user} shownTo={shownTo} />;
}

interface UnverifiedNoteProps {
  user: UserProfile;
  /** The id of the user who saw the note last. */
  shownTo: { current: string | null };
}

function UnverifiedNote({ user, shownTo }: UnverifiedNoteProps) {
  const { t } = useTranslation();
  const { reloadUserProfile } = useAuth();
  const { hasPassword, loaded } = useAuthMethods();
  const { isSending, sendMessage, sendError, resendVerificationEmail } = useEmailVerificationActions(
    // If this fails, the profile is reloaded later anyway.
    () => void reloadUserProfile().catch(() => {}),
  );
  useEmailVerificationSessionSync(user, hasPassword, loaded, reloadUserProfile);

  // Stores the dismissed address and not just a flag, so the check below can compare it with the
  // current one. It is read once per mount; the `key` on the note causes a new read for another
  // user.
  const [dismissedEmail, setDismissedEmail] = useState(() =>
    readScopedStorageItem(EMAIL_VERIFICATION_BANNER_DISMISSED_KEY, user.id),
  );
  const shown = loaded && shouldShowEmailVerificationBanner({ user, hasPassword, dismissedEmail });
  // This effect needs to stay without a cleanup. The note unmounts at the moment of verification,
  // and clearing the ref then would suppress the success toast.
  useEffect(() => {
    shownTo.current = shown ? user.id : null;
  }, [shown, shownTo, user.id]);

  const [cooldownEnd, setCooldownEnd] = useState(0);
  // The wait starts when a send message appears, not at the click. A message at 10:00:00 blocks
  // the button until 10:00:30, and at 10:00:12 the label counts about 18 seconds.
  useEffect(() => {
    if (sendMessage) {
      setCooldownEnd(Date.now() + EMAIL_VERIFICATION_RESEND_COOLDOWN_MS);
    }
  }, [sendMessage]);
  // Calculated from the clock during render, so the label moves on only if something renders the
  // note again. The tick does that and is switched off once no seconds are left.
  const seconds = secondsUntil(cooldownEnd);
  useTick(1000, seconds > 0);

  const dismiss = () => {
    writeScopedStorageItem(EMAIL_VERIFICATION_BANNER_DISMISSED_KEY, user.email, user.id);
    setDismissedEmail(user.email);
  };
  const idleLabel = seconds > 0 ? t("Sent. Resend in {{seconds}}s", { seconds }) : t("Resend");
  return (
    shown && (
      <SidebarNoteShell
        icon="mail"
        title={t("Verify your email")}
        dismissLabel={t("Dismiss email verification reminder")}
        onDismiss={dismiss}
        live="off"
      >
        {/* A `key`, because screen readers say a text twice if its element also becomes an alert. */}
        <p key={sendError} role={sendError ? "alert" : undefined}>
          {sendError ?? t("Check your inbox.")}
        </p>
        <Button size="sm" disabled={isSending || seconds > 0} onClick={() => void resendVerificationEmail()}>
          {isSending ? t("Sending…") : idleLabel}
        </Button>
      </SidebarNoteShell>
    )
  );
}
