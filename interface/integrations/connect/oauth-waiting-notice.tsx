import { useEffect, useRef } from "react";
import { useTranslation } from "../../base/i18n";
import { Button, classNames, Spinner, shouldRestoreFocus } from "../../kit";
import "./oauth-waiting-notice.css";

/** Stands in a connect button's place while the provider's page is open in the system's browser. */
export function OAuthWaitingNotice({ onCancel, className }: { onCancel: () => void; className?: string }) {
  const { t } = useTranslation();
  const cancelRef = useRef<HTMLButtonElement>(null);
  // The focus went with the button that this replaces.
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
