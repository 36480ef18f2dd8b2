import { useEffect, useRef } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { classNames } from "../../kit/class-names";
import { shouldRestoreFocus } from "../../kit/dialog/focus";
import { Spinner } from "../../kit/states/spinner";
import "./oauth-waiting-notice.css";

/** Shown instead of the connect button while the provider's page is open in the browser. */
export function OAuthWaitingNotice({ onCancel, className }: { onCancel: () => void; className?: string }) {
  const { t } = useTranslation();
  const cancelRef = useRef<HTMLButtonElement>(null);
  // The button that this replaces had the focus.
  useEffect(() => void (shouldRestoreFocus(document.activeElement, null) && cancelRef.current?.focus()), []);
  return (
    <div className={classNames("oauth-waiting", className)} role="status">
      <Spinner size="sm" />
      {t("Waiting for browser…")}
      <Button ref={cancelRef} variant="ghost" size="sm" onClick={onCancel}>
        {t("Cancel")}
      </Button>
    </div>
  );
}
