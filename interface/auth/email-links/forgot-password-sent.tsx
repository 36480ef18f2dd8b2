import { useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { secondsUntil } from "../../base/time";
import { useFocusOnMount } from "../../base/use-focus-on-mount";
import { useTick } from "../../base/use-tick";
import { Button } from "../../kit/button";
import { ButtonLink } from "../../kit/button-link";
import { RdIcon } from "../../kit/rd-icon";
import "./forgot-password-sent.css";

const RESEND_COOLDOWN_SECONDS = 60;
const TICK_MS = 1000;

const resendAllowedAt = () => Date.now() + RESEND_COOLDOWN_SECONDS * 1000;

interface ForgotPasswordSentProps {
  email: string;
  isResending: boolean;
  onResend: () => void;
}

/** Doesn't reveal whether an account with this address exists. */
export function ForgotPasswordSent({ email, isResending, onResend }: ForgotPasswordSentProps) {
  const { t } = useTranslation();
  const [cooldownUntil, setCooldownUntil] = useState(resendAllowedAt);
  const secondsLeft = secondsUntil(cooldownUntil);
  const linkRef = useRef<HTMLAnchorElement>(null);
  // The form, which had the focus, is gone.
  useFocusOnMount(linkRef);
  useTick(TICK_MS, secondsLeft > 0);

  return (
    <>
      <div className="mail-sent" role="status">
        <RdIcon name="mail" size="lg" />
        <h2>{t("Check your email")}</h2>
        <p>{t("If an account exists for {{email}}, a reset link is on its way.", { email })}</p>
      </div>
      <ButtonLink ref={linkRef} className="ui-btn--lg ui-btn--block" href="mailto:" target="_blank" rel="noreferrer">
        {t("Open email app")}
      </ButtonLink>
      <Button
        variant="ghost"
        block
        disabled={secondsLeft > 0}
        loading={isResending}
        loadingLabel={t("Sending…")}
        onClick={() => {
          setCooldownUntil(resendAllowedAt());
          onResend();
        }}
      >
        {secondsLeft > 0 ? t("Resend in {{seconds}}s", { seconds: secondsLeft }) : t("Resend link")}
      </Button>
    </>
  );
}
