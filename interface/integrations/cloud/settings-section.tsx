import { msg } from "@shared/i18n/msg";
import type { CloudAccountMode, CloudConnection } from "@shared/integrations/cloud-drives";
import type { DriveLinkKind } from "@shared/productivity/task-links";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { ContextMenu } from "../../kit/menus/context-menu";
import { RowMenu } from "../../kit/menus/row-menu";
import { useContextMenu } from "../../kit/menus/use-context-menu";
import { RdIcon } from "../../kit/rd-icon";
import { SettingsRow, SettingsSetGroup } from "../../kit/settings-rows";
import { ConnectingAddRow } from "../connect/connect-button";
import { IntegrationCaption, IntegrationLinkedGroup, IntegrationRow, integrationAccountMenuItems } from "../kit/rows";
import { IntegrationContent, type TeamSectionProps } from "../kit/section";
import { useRemovalQuestion } from "../kit/use-removal-question";
import {
  accountModeLabel,
  cloudAccountDescription,
  cloudConnectBlockedReason,
  cloudDisconnectConfirmCopy,
  cloudProviderLabel,
  needsReconnect,
  useCloudConnectActions,
  useCloudConnections,
} from "./connections";
import { CLOUD_PROVIDER_IDS, getCloudProvider } from "./providers";

const MODES = ["member", "shared"] as const;

const MODE_CAPTION: Record<CloudAccountMode, string> = {
  member: "Each member connects and sees their own accounts.",
  shared: "Owners and admins connect accounts for the team, and every member can use them.",
};

export function CloudFilesSettingsSection({ teamId, callerRole }: TeamSectionProps) {
  const { t } = useTranslation();
  const list = useCloudConnections(teamId);
  const { connections, accountMode, limit } = list;
  const actions = useCloudConnectActions(teamId);
  const removal = useRemovalQuestion<CloudConnection>({
    run: ({ id }) => actions.disconnect(id),
    failureMessage: "Could not disconnect this account",
    copy: ({ provider, accountEmail }) => cloudDisconnectConfirmCopy(provider, accountEmail),
  });
  const blockedReason = cloudConnectBlockedReason({ accountMode, callerRole, count: connections.length, limit });
  const connecting = CLOUD_PROVIDER_IDS.find(actions.isBusy);
  const add = (connecting || !blockedReason) && (
    <CloudAddAccount
      connecting={connecting !== undefined}
      onConnect={actions.connect}
      onCancel={() => connecting && actions.cancelConnect(connecting)}
    />
  );
  return (
    <IntegrationContent status={list} loadingLabel={msg("Loading cloud accounts")}>
      <IntegrationLinkedGroup
        title={t("Accounts")}
        add={add}
        empty={t("No cloud accounts are connected yet.")}
        isEmpty={connections.length === 0}
      >
        {connections.map((connection) => (
          <CloudAccountRow
            key={connection.id}
            connection={connection}
            busy={actions.isBusy(connection.id)}
            onReconnect={() => void actions.connect(connection.provider, connection.accountEmail, connection.id)}
            onDisconnect={() => removal.ask(connection)}
          />
        ))}
      </IntegrationLinkedGroup>
      <IntegrationCaption>{blockedReason}</IntegrationCaption>
      <CloudAccountModeRow
        accountMode={accountMode}
        isOwner={callerRole === "owner"}
        onChange={(mode) => mode !== accountMode && !actions.savingMode && void actions.setAccountMode(mode)}
      />
      {removal.dialog}
    </IntegrationContent>
  );
}

function CloudProviderIcon({ provider }: { provider: DriveLinkKind }) {
  const { Icon } = getCloudProvider(provider);
  return <Icon size={16} />;
}

interface CloudAddAccountProps {
  connecting: boolean;
  onConnect: (provider: DriveLinkKind) => unknown;
  onCancel: () => void;
}

function CloudAddAccount({ onConnect, ...row }: CloudAddAccountProps) {
  const { t } = useTranslation();
  const menu = useContextMenu();
  const providerItems = CLOUD_PROVIDER_IDS.map((id) => ({
    id,
    label: cloudProviderLabel(id),
    icon: <CloudProviderIcon provider={id} />,
    onSelect: () => onConnect(id),
  }));
  return (
    <>
      <ConnectingAddRow
        {...row}
        label={t("Add account")}
        aria-haspopup="menu"
        onClick={(event) => menu.openAt(event, providerItems)}
      />
      <ContextMenu {...menu.state} onClose={menu.close} returnFocusRef={menu.returnFocusRef} />
    </>
  );
}

interface CloudAccountRowProps {
  connection: CloudConnection;
  busy: boolean;
  onReconnect: () => void;
  onDisconnect: () => void;
}

function CloudAccountRow({ connection, busy, onReconnect, onDisconnect }: CloudAccountRowProps) {
  const { t } = useTranslation();
  const { provider, accountEmail, canDisconnect } = connection;
  const isLapsed = needsReconnect(connection);
  const reconnect = {
    id: "reconnect",
    label: t("Reconnect"),
    icon: <RdIcon name="repeat" size="sm" />,
    onSelect: onReconnect,
  };
  const controls = (
    <>
      {isLapsed && (
        <Button
          size="sm"
          aria-label={t("Reconnect {{accountEmail}}", { accountEmail })}
          disabled={busy}
          onClick={onReconnect}
        >
          {t("Reconnect")}
        </Button>
      )}
      <RowMenu
        label={t("{{provider}} account actions for {{accountEmail}}", {
          provider: cloudProviderLabel(provider),
          accountEmail,
        })}
        items={integrationAccountMenuItems({ before: isLapsed ? [] : [reconnect], disconnect: onDisconnect })}
        disabled={busy}
      />
    </>
  );
  return (
    <IntegrationRow
      icon={<CloudProviderIcon provider={provider} />}
      title={accountEmail}
      meta={
        <>
          {cloudAccountDescription(connection)}
          {isLapsed && <span className="service-row__warning"> · {t("Reconnect needed")}</span>}
        </>
      }
      end={canDisconnect && controls}
    />
  );
}

interface CloudAccountModeRowProps {
  accountMode: CloudAccountMode;
  isOwner: boolean;
  onChange: (mode: CloudAccountMode) => void;
}

function CloudAccountModeRow({ accountMode, isOwner, onChange }: CloudAccountModeRowProps) {
  const { t } = useTranslation();
  const caption = MODE_CAPTION[accountMode];
  return (
    <SettingsSetGroup>
      <SettingsRow
        title={t("Account mode")}
        description={isOwner ? caption : `${caption} ${t("Only the owner can change this.")}`}
      >
        {isOwner ? (
          <SegmentedControl
            ariaLabel={t("Cloud account mode")}
            options={MODES.map((value) => ({ value, label: accountModeLabel(value) }))}
            value={accountMode}
            onChange={onChange}
          />
        ) : (
          <IntegrationCaption>{accountModeLabel(accountMode)}</IntegrationCaption>
        )}
      </SettingsRow>
    </SettingsSetGroup>
  );
}
