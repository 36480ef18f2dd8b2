import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { LOADING_SHOW_DELAY_MS, useSmoothLoading } from "../../base/use-smooth-loading";
import { Tooltip } from "../floating/tooltip";
import { Spinner } from "./spinner";
import "./sync-status-indicator.css";

interface SyncStatusIndicatorProps {
  isSaving: boolean;
  error?: string | null;
  errorLabel?: string;
  idleLabel?: ReactNode;
  showDelay?: number;
  minVisible?: number;
}

/** Shows whether a text that saves itself has been saved. */
export function SyncStatusIndicator({
  isSaving,
  error,
  errorLabel,
  idleLabel,
  showDelay = LOADING_SHOW_DELAY_MS,
  minVisible = 0,
}: SyncStatusIndicatorProps) {
  const { t } = useTranslation();
  const saving = useSmoothLoading(isSaving && !error, { showDelay, minVisible });
  const failed = error !== null && error !== undefined;
  const shownSaving = saving && !failed;
  return (
    <span className="ui-sync">
      <span aria-hidden={!(failed || shownSaving || idleLabel) || undefined}>
        {failed ? (
          <Tooltip content={error}>
            <span
              className="ui-sync__alert"
              role="img"
              aria-label={errorLabel || error || t("Could not save changes")}
              // biome-ignore lint/a11y/noNoninteractiveTabindex: keyboard users need the tooltip too
              tabIndex={0}
            />
          </Tooltip>
        ) : shownSaving ? (
          <Spinner size="sm" label={t("Saving")} />
        ) : (
          idleLabel && <span className="ui-sync__idle">{idleLabel}</span>
        )}
      </span>
      <span className="sr" aria-live="polite">
        {error}
      </span>
    </span>
  );
}
