/*
 * Shows a suspended user why and until when sign-in is blocked, with a way to support and back to
 * the sign-in form. The texts come ready-made from the suspension module, and the remaining time
 * from a hook that keeps it current. This component only arranges them as labelled rows and leaves
 * out those without a value.
 */
import type { AccountSuspension } from "@shared/account/sign-in";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { SUPPORT_EMAIL } from "@shared/links/web-site";
import { useTranslation } from "../base/i18n";
import { Button } from "../kit/button";
import { OutsideLink } from "../kit/outside-link";
import { buildAccountSuspensionScreenCopy, useSuspensionCountdown } from "./account-suspension";
import { AuthCard } from "./auth-card";
import "./account-suspended-screen.css";

interface AccountSuspendedScreenProps {
  /**
   * Null if nothing is known beyond the suspension itself. The screen then consists of a general
   * introduction and the status row.
   */
  details: AccountSuspension | null;
  onBack: () => void;
}

export function AccountSuspendedScreen({ details, onBack }: AccountSuspendedScreenProps) {
  const { t } = useTranslation();
  const { introMessage, reason, durationLabel, suspendedAtLabel } = buildAccountSuspensionScreenCopy(details);
  // The hook is called inside the list but on every render, as React requires, so it must not be
  // moved behind a condition. A suspension without an end date yields null there and has no "Time
  // remaining" row. The status row stands in only when there are no details.
  const rows = [
    { label: t("Reason"), value: reason },
    { label: t("Duration"), value: durationLabel },
    { label: t("Time remaining"), value: useSuspensionCountdown(details?.suspendedUntil) },
    { label: t("Started"), value: suspendedAtLabel },
    { label: t("Status"), value: details ? null : t(getUserErrorMessage("ACCOUNT_SUSPENDED")) },
  ].filter(({ value }) => value !== null);

  return (
    <AuthCard title={t("Your account has been suspended")} subtitle={introMessage}>
      <dl className="suspension">
        {rows.map(({ label, value }) => (
          <div key={label} className="suspension__row">
            <dt>{label}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
      <p className="auth__terms">
        <OutsideLink href={SUPPORT_EMAIL && `mailto:${SUPPORT_EMAIL}`}>
          {t("Contact support if you believe this is a mistake.")}
        </OutsideLink>
      </p>
      <Button size="lg" block onClick={onBack}>
        {t("Back to sign in")}
      </Button>
    </AuthCard>
  );
}
