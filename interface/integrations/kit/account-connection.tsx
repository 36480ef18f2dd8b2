import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { FormAlert } from "../../kit/fields/form-alert";
import { IntegrationConnectButton } from "../connect/connect-button";
import type { AccountActions } from "../connect/use-account-actions";
import { HealthChip, IntegrationAccountRow, IntegrationConnectRow, integrationAccountMenuItems } from "./rows";
import { useRemovalQuestion } from "./use-removal-question";
import type { IntegrationHealth } from "./wording";

interface AccountConnectionProps {
  icon: ReactNode;
  /** Null if no account is connected. Without `health`, no state is shown. */
  account: { title: string; meta: string; health?: IntegrationHealth; needsReconnect: boolean } | null;
  actions: AccountActions;
  canManage: boolean;
  /** Translated. */
  texts: {
    /** Says what the connection is useful for. */
    offer: string;
    reconnect: string;
    /** Shown above an account that has to be reconnected. Null for users who don't need to know. */
    warning: string | null;
    menu: string;
    disconnectTitle: string;
    disconnectMessage: string;
  };
  /** True until it is known whether an account is connected. */
  isLoading?: boolean;
  /** If disconnecting fails, the error stays visible after the dialog was closed. */
  keepsFailure?: boolean;
  /** Rows below a connected account. */
  children?: ReactNode;
}

/** The single account of a service, with its errors. Use it inside an `IntegrationStack`. */
export function AccountConnection(props: AccountConnectionProps) {
  const { icon, account, actions, canManage, texts, isLoading = false, keepsFailure, children } = props;
  const { t } = useTranslation();
  const question = useRemovalQuestion<string>({
    run: actions.handleDisconnect,
    failureMessage: actions.disconnectFailure,
    copy: () => ({ title: texts.disconnectTitle, message: texts.disconnectMessage, confirmLabel: t("Disconnect") }),
    onGiveUp: keepsFailure ? actions.setActionError : undefined,
  });
  const connectButton = canManage && (
    <IntegrationConnectButton
      ref={question.addRef}
      label={account ? texts.reconnect : undefined}
      connecting={actions.connecting}
      busy={actions.busy || isLoading}
      onConnect={actions.handleConnect}
      onCancel={actions.cancelConnect}
    />
  );
  function askToDisconnect() {
    actions.setActionError(null);
    question.ask(actions.service);
  }
  return (
    <>
      <FormAlert variant="error" message={actions.actionError} />
      <FormAlert variant="warning" message={account?.needsReconnect && texts.warning} />
      {account ? (
        <IntegrationAccountRow
          icon={icon}
          title={account.title}
          meta={account.meta}
          chip={account.health && <HealthChip health={account.health} />}
          action={account.needsReconnect && connectButton}
          menuLabel={texts.menu}
          menuItems={canManage ? integrationAccountMenuItems({ disconnect: askToDisconnect }) : []}
          menuDisabled={actions.busy}
        >
          {children}
        </IntegrationAccountRow>
      ) : (
        <IntegrationConnectRow
          icon={icon}
          name={actions.service}
          meta={texts.offer}
          action={connectButton}
          note={t("Owners and admins can connect")}
        />
      )}
      {question.dialog}
    </>
  );
}
