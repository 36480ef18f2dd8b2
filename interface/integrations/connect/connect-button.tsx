import type { ComponentProps } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { SettingsSetRow } from "../../kit/settings-rows";
import { IntegrationAddRow } from "../kit/rows";
import { OAuthWaitingNotice } from "./oauth-waiting-notice";

interface Connecting {
  /** True while the provider's page is open in the browser. */
  connecting?: boolean;
  /** Without it, the button stays visible while connecting. */
  onCancel?: () => void;
}

type ConnectButtonProps = Connecting &
  Pick<ComponentProps<"button">, "ref" | "disabled" | "title" | "aria-label"> & {
    label?: string;
    busy?: boolean;
    onConnect: () => unknown;
  };

export function IntegrationConnectButton(props: ConnectButtonProps) {
  const { label, connecting = false, busy, onConnect, onCancel, ...button } = props;
  const { t } = useTranslation();
  return connecting && onCancel ? (
    <OAuthWaitingNotice onCancel={onCancel} />
  ) : (
    <Button {...button} size="sm" loading={busy} onClick={() => onConnect()}>
      {label ?? t("Connect")}
    </Button>
  );
}

type ConnectingAddRowProps = Connecting & ComponentProps<typeof IntegrationAddRow>;

/** The row for adding another account to a list. */
export function ConnectingAddRow({ connecting = false, onCancel, ...row }: ConnectingAddRowProps) {
  return connecting && onCancel ? (
    <SettingsSetRow>
      <OAuthWaitingNotice onCancel={onCancel} />
    </SettingsSetRow>
  ) : (
    <IntegrationAddRow {...row} />
  );
}
