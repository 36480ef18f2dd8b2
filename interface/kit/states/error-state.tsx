import { useTranslation } from "../../base/i18n";
import { notifySessionRecovered } from "../../data/session-buses";
import { useSessionRecoveryRefresh } from "../../data/use-session-recovery-refresh";
import { Button } from "../button";
import { classNames } from "../class-names";
import { StateTitle } from "./state-title";
import "./empty-state.css";

interface ErrorStateProps {
  message: string;
  title?: string;
  hint?: string;
  /** Called by "Try again", and when the network or the session is back. */
  onRetry?: () => unknown;
  retryLabel?: string;
  compact?: boolean;
  className?: string;
}

/** Says what couldn't be loaded. "Try again" retries everything on the page that has failed. */
export function ErrorState({ message, title, hint, onRetry, retryLabel, compact = false, className }: ErrorStateProps) {
  const { t } = useTranslation();
  useSessionRecoveryRefresh(() => onRetry?.(), onRetry !== undefined);
  return (
    <div className={classNames("ui-empty", "ui-empty--error", compact && "ui-empty--compact", className)} role="alert">
      {title && <StateTitle title={title} />}
      <p className="ui-empty__message">{message}</p>
      {hint && <p className="ui-empty__hint">{hint}</p>}
      {onRetry && (
        <div className="ui-empty__actions">
          <Button onClick={notifySessionRecovered}>{retryLabel ?? t("Try again")}</Button>
        </div>
      )}
    </div>
  );
}

/** For lists that couldn't be loaded. */
export function ListUnavailable({
  message,
  ...state
}: Pick<ErrorStateProps, "title" | "onRetry"> & { message?: string }) {
  const { t } = useTranslation();
  return (
    <ErrorState
      {...state}
      message={message ?? t("Tarnivex couldn't reach the server. Check your connection, then try again.")}
    />
  );
}
