import { useTranslation } from "../../base/i18n";
import { Button, classNames, Spinner } from "../../kit";
import "./oauth-waiting-notice.css";

/** Stands in a connect button's place while the provider's page is open in the system's browser. */
export function OAuthWaitingNotice({ onCancel, className }: { onCancel: () => void; className?: string }) {
  const { t } = useTranslation();
  return (
    <div className={classNames("oauth-waiting", className)} role="status">
      <Spinner size="sm" />
      {t("Waiting for browser…")}
      <Button variant="ghost" size="sm" onClick={onCancel}>
        {t("Cancel")}
      </Button>
    </div>
  );
}
