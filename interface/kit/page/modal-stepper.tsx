import { useTranslation } from "../../base/i18n";
import "./modal-stepper.css";

interface ModalStepperProps {
  /** Starts at 1. */
  currentStep: number;
  labels: readonly string[];
}

/** Shows the current step of a dialog. */
export function ModalStepper({ currentStep, labels }: ModalStepperProps) {
  const { t } = useTranslation();
  return (
    <nav aria-label={t("Form progress")}>
      <ol className="ui-steps">
        {labels.map((label, index) => {
          const state = stepState(index + 1, currentStep);
          return (
            <li key={label} data-state={state} aria-current={state === "current" ? "step" : undefined}>
              <span className="ui-steps__marker num">{index + 1}</span>
              {label}
            </li>
          );
        })}
      </ol>
    </nav>
  );
}

const stepState = (step: number, currentStep: number) =>
  step < currentStep ? "complete" : step === currentStep ? "current" : "upcoming";
