import { type FocusEvent, useEffect, useRef } from "react";
import { createPortal } from "react-dom";
import { useTranslation } from "../base/i18n";
import { Button } from "./button";
import { useGuardedLinks, useRegisterUnsavedChanges } from "./dialog/unsaved-changes";
import "./settings-unsaved-changes-bar.css";

interface SettingsUnsavedChangesBarProps {
  visible: boolean;
  message?: string;
  saveLabel: string;
  discardLabel?: string;
  /** The form that the save button submits. `onSave` isn't called then. */
  formId?: string;
  onSave?: () => void;
  onDiscard: () => void;
  isSaving?: boolean;
  loadingLabel?: string;
  saveDisabled?: boolean;
}

/** Shown over a form with unsaved changes. Meanwhile, leaving the page asks first. */
export function SettingsUnsavedChangesBar({
  visible,
  message = "You have unsaved changes",
  saveLabel,
  discardLabel = "Discard",
  formId,
  onSave,
  onDiscard,
  isSaving = false,
  loadingLabel,
  saveDisabled = false,
}: SettingsUnsavedChangesBarProps) {
  const { t } = useTranslation();
  useRegisterUnsavedChanges(visible);
  useGuardedLinks(visible);
  const returnFocus = useFocusGivenBack(visible);
  return (
    visible &&
    createPortal(
      <section className="unsaved" aria-label={t("Unsaved changes")} aria-live="polite" {...returnFocus}>
        <i aria-hidden="true" />
        <span>{message}</span>
        <Button variant="ghost" disabled={isSaving} onClick={() => onDiscard()}>
          {discardLabel}
        </Button>
        <Button
          variant="primary"
          {...(formId ? { type: "submit", form: formId } : { onClick: () => onSave?.() })}
          disabled={saveDisabled}
          loading={isSaving}
          loadingLabel={loadingLabel}
        >
          {saveLabel}
        </Button>
      </section>,
      document.body,
    )
  );
}

/** After saving or discarding by keyboard, returns the focus to the field that had it before the bar. */
function useFocusGivenBack(visible: boolean) {
  const cameFrom = useRef<Element | null>(null);
  useEffect(() => {
    if (visible) {
      return () => {
        if (cameFrom.current instanceof HTMLElement && document.activeElement === document.body) {
          cameFrom.current.focus({ preventScroll: true });
        }
        cameFrom.current = null;
      };
    }
  }, [visible]);

  // While a button saves, it is disabled and has no focus. When it gets the focus back, the field stays known.
  const follow = (entered: boolean) => (event: FocusEvent) => {
    const { relatedTarget, currentTarget } = event;
    if (relatedTarget && !currentTarget.contains(relatedTarget)) {
      cameFrom.current = entered ? relatedTarget : null;
    }
  };
  return { onFocus: follow(true), onBlur: follow(false) };
}
