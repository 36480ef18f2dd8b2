import { type ReactNode, useEffect, useId, useRef } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../button";
import { classNames } from "../class-names";
import { FormAlert } from "../fields/form-alert";
import { type HoldPreset, HoldToConfirmButton } from "./hold-to-confirm-button";
import { Modal } from "./modal";

interface ConfirmDialogProps {
  open: boolean;
  title: ReactNode;
  subtitle?: ReactNode;
  message: ReactNode;
  confirmLabel?: string;
  cancelLabel?: string;
  tone?: "primary" | "danger";
  confirmInteraction?: "click" | "hold";
  holdConfirmLabel?: string;
  holdConfirmLoadingLabel?: string;
  holdPreset?: HoldPreset;
  isLoading?: boolean;
  loadingLabel?: string;
  confirmDisabled?: boolean;
  cardClassName?: string;
  error?: string | null;
  onConfirm: () => void;
  onCancel: () => void;
  onExited?: () => void;
}

export function ConfirmDialog({
  open,
  title,
  subtitle,
  message,
  confirmLabel,
  cancelLabel,
  tone = "primary",
  confirmInteraction = "click",
  holdConfirmLabel,
  holdConfirmLoadingLabel,
  holdPreset = "destructive",
  isLoading = false,
  loadingLabel,
  confirmDisabled = false,
  cardClassName,
  error,
  onConfirm,
  onCancel,
  onExited,
}: ConfirmDialogProps) {
  const { t } = useTranslation();
  const id = useId();
  const confirmText = confirmLabel ?? t("Confirm");
  const cancelRef = useRef<HTMLButtonElement>(null);
  useEffect(() => {
    if (open) {
      cancelRef.current?.focus();
    }
  }, [open]);

  return (
    <Modal
      open={open}
      onClose={onCancel}
      onExited={onExited}
      role="alertdialog"
      cardClassName={cardClassName}
      labelledBy={`${id}-title`}
      describedBy={classNames(Boolean(subtitle) && `${id}-subtitle`, `${id}-message`)}
    >
      <div className="ui-dialog__body ui-dialog__body--confirm">
        <h2 className="ui-dialog__title" id={`${id}-title`}>
          {title}
        </h2>
        {subtitle && (
          <p className="ui-dialog__subtitle" id={`${id}-subtitle`}>
            {subtitle}
          </p>
        )}
        <div className="ui-dialog__message" id={`${id}-message`}>
          {message}
        </div>
        <FormAlert variant="error" message={error} />
      </div>
      <footer className="ui-dialog__foot">
        <Button ref={cancelRef} disabled={isLoading} onClick={onCancel}>
          {cancelLabel ?? t("Cancel")}
        </Button>
        {confirmInteraction === "hold" ? (
          <HoldToConfirmButton
            label={holdConfirmLabel ?? confirmText}
            holdLabel={t("Keep holding…")}
            loadingLabel={holdConfirmLoadingLabel ?? confirmText}
            tone={tone}
            preset={holdPreset}
            disabled={confirmDisabled}
            loading={isLoading}
            onConfirm={onConfirm}
          />
        ) : (
          <Button
            variant={tone}
            disabled={confirmDisabled}
            loading={isLoading}
            loadingLabel={loadingLabel ?? t("Working…")}
            onClick={onConfirm}
          >
            {confirmText}
          </Button>
        )}
      </footer>
    </Modal>
  );
}
