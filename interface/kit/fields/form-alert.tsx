import { DEVICE_OFFLINE_USER_MESSAGE } from "@shared/errors/connectivity";
import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { useDeviceOnline } from "../../base/use-device-online";
import { classNames } from "../class-names";
import { IconButton } from "../icon-button";
import "./form-alert.css";

interface FormAlertProps {
  variant: "error" | "warning" | "success" | "info";
  message?: ReactNode;
  title?: string;
  /** A small button, such as "Try again". */
  action?: ReactNode;
  onDismiss?: () => void;
  className?: string;
}

/** "You're offline" disappears when that is no longer true. */
export function FormAlert({ variant, message, title, action, onDismiss, className }: FormAlertProps) {
  const { t } = useTranslation();
  const isOnline = useDeviceOnline();
  const isOutdated = isOnline && typeof message === "string" && message.endsWith(t(DEVICE_OFFLINE_USER_MESSAGE));
  if (!message || isOutdated) {
    return null;
  }
  return (
    <div className={classNames("ui-alert", `ui-alert--${variant}`, className)} role="alert" aria-live="polite">
      <div className="ui-alert__text">
        {title && <b>{title} </b>}
        {message}
      </div>
      {action}
      {onDismiss && <IconButton icon="x" label={t("Dismiss", { context: "message" })} onClick={onDismiss} />}
    </div>
  );
}
