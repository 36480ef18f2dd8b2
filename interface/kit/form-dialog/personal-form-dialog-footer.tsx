import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { getPlatformModifierKey } from "../../base/platform-keys";
import { Button } from "../button";
import { classNames } from "../class-names";
import { useModalShellRequestClose } from "../dialog/modal-shell";
import { KeyboardShortcutKeys } from "../menus/shortcut-keys";

interface FormSteps {
  /** Starts at 1. */
  currentStep: number;
  totalSteps: number;
  labels?: readonly string[];
  canAdvance?: boolean;
  onNext: () => void;
  onBack: () => void;
}

export interface PersonalFormFooterProps {
  submitLabel: string;
  /** Shown before the label, for example an icon. */
  submitLeading?: ReactNode;
  loadingLabel?: string;
  isSaving: boolean;
  submitDisabled?: boolean;
  footerHint?: string;
  footerLeading?: ReactNode;
  pillActions?: boolean;
  steps?: FormSteps;
  primarySubmitTourTarget?: string;
  /** Lets a shortcut submit the form from any field. */
  compose?: boolean;
  onStepNext: () => void;
}

export function PersonalFormDialogFooter({
  submitLabel,
  submitLeading,
  loadingLabel,
  isSaving,
  submitDisabled = false,
  footerHint,
  footerLeading,
  pillActions = false,
  steps,
  primarySubmitTourTarget,
  compose = false,
  onStepNext,
}: PersonalFormFooterProps) {
  const { t } = useTranslation();
  const requestClose = useModalShellRequestClose();
  const look = classNames(pillActions && "ui-btn--pill");
  const isLastStep = !steps || steps.currentStep >= steps.totalSteps;
  return (
    <>
      <div className="form-dialog__leading">{footerLeading}</div>
      {steps ? (
        <span className="form-dialog__hint">{modalStepProgressLabel(steps.currentStep, steps.totalSteps)}</span>
      ) : (
        (compose || footerHint) && (
          <span className="form-dialog__hint">
            {compose && <PersonalComposeShortcutHint />}
            {footerHint}
          </span>
        )
      )}
      <Button variant="ghost" className={look} disabled={isSaving} onClick={() => requestClose?.()}>
        {t("Cancel")}
      </Button>
      {steps && steps.currentStep > 1 && (
        <Button className={look} disabled={isSaving} onClick={steps.onBack}>
          {t("Back")}
        </Button>
      )}
      {isLastStep ? (
        <Button
          // A new element. If "Next" turned into this button, the click on "Next" would submit the form.
          key="submit"
          type="submit"
          variant="primary"
          className={look}
          disabled={submitDisabled}
          loading={isSaving}
          loadingLabel={loadingLabel ?? t("Saving…")}
          data-tour-target={steps ? undefined : primarySubmitTourTarget}
        >
          {submitLeading}
          {submitLabel}
        </Button>
      ) : (
        <Button
          key="next"
          variant="primary"
          className={look}
          disabled={isSaving || submitDisabled || steps.canAdvance === false}
          onClick={onStepNext}
        >
          {t("Next")}
        </Button>
      )}
    </>
  );
}

export const modalStepProgressLabel = (currentStep: number, totalSteps: number): string =>
  `Step ${currentStep} of ${totalSteps}`;

export function PersonalComposeShortcutHint() {
  const { t } = useTranslation();
  return (
    <span className="form-dialog__shortcut">
      <KeyboardShortcutKeys keys={[getPlatformModifierKey(), "Enter"]} /> {t("to save")}
    </span>
  );
}
