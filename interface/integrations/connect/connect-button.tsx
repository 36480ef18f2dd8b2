import { type ComponentProps, type RefCallback, useRef } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit";
import { useReturningFocus } from "../../kit/use-returning-focus";
import { OAuthWaitingNotice } from "./oauth-waiting-notice";

interface IntegrationConnectButtonProps extends Pick<ComponentProps<"button">, "disabled" | "title" | "aria-label"> {
  ref?: RefCallback<HTMLElement>;
  label?: string;
  /** The provider's page is open in the browser. */
  connecting?: boolean;
  busy?: boolean;
  onConnect: () => unknown;
  /** Without it the button stays while connecting. */
  onCancel?: () => void;
}

export function IntegrationConnectButton(props: IntegrationConnectButtonProps) {
  const { ref, label, connecting = false, busy, onConnect, onCancel, ...button } = props;
  const { t } = useTranslation();
  const buttonRef = useRef<HTMLButtonElement>(null);
  useReturningFocus(buttonRef, connecting);
  if (connecting && onCancel) {
    return <OAuthWaitingNotice onCancel={onCancel} />;
  }
  function hold(element: HTMLButtonElement | null) {
    buttonRef.current = element;
    ref?.(element);
  }
  return (
    <Button {...button} ref={hold} size="sm" loading={busy} onClick={() => onConnect()}>
      {label ?? t("Connect")}
    </Button>
  );
}
