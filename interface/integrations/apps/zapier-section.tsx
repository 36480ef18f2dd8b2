import { msg } from "@shared/i18n/msg";
import type { TeamOAuthGrant } from "@shared/integrations/outside-apps";
import {
  getZapierErrorCopy,
  getZapierEventLabel,
  type ZapierSubscription,
  type ZapierTeamView,
} from "@shared/integrations/zapier";
import { useTranslation } from "../../base/i18n";
import { Chip } from "../../kit/chip";
import { formatRelativeTimeWithin } from "../../kit/dates/format";
import { RowMenu } from "../../kit/menus/row-menu";
import { RdIcon } from "../../kit/rd-icon";
import {
  HealthChip,
  IntegrationAccountRow,
  IntegrationCaption,
  IntegrationConnectRow,
  IntegrationLinkedGroup,
  IntegrationRow,
  integrationAccountMenuItems,
} from "../kit/rows";
import { IntegrationContent } from "../kit/section";
import { useRemovalQuestion } from "../kit/use-removal-question";
import { integrationConnectedByMeta, joinMeta, lastUsedText } from "../kit/wording";
import { useZapierTeamView } from "../zapier-view";
import { useZapierActions } from "./zapier-actions";
import { ZapierGuideCard } from "./zapier-guide";
import { ZapierIcon } from "./zapier-mark";
import { formatZapierSummary, summarizeZapierHookFilters } from "./zapier-texts";

export const ZAPIER_OFFER = msg("Start Zaps from team events and create tasks from other apps.");

/** Here the service says who may manage the integration, not the user's role. */
export function ZapierSection({ teamId }: { teamId: string }) {
  const { t } = useTranslation();
  const { view, ...status } = useZapierTeamView(teamId);
  const actions = useZapierActions(teamId);
  const appRemoval = useRemovalQuestion<TeamOAuthGrant>({
    run: ({ id }) => actions.removeApp(id),
    failureMessage: "Could not disconnect this connected app",
    copy: ({ client: { name }, user: { username } }) => ({
      title: t("Disconnect {{name}} from this team?", { name }),
      message: t(
        "{{name}} connected by {{username}} loses access to this team and its Zaps for this team stop. If this was the last team on the connection, it is revoked. They can connect again from Zapier.",
        { name, username },
      ),
      confirmLabel: t("Disconnect"),
    }),
  });
  const zapRemoval = useRemovalQuestion<ZapierSubscription>({
    run: ({ id }) => actions.removeSubscription(id),
    failureMessage: "Could not remove this Zap",
    copy: ({ event }) => ({
      title: t('Remove this "{{title}}" Zap?', { title: t(getZapierEventLabel(event)) }),
      message: t("Tarnivex stops sending events to it right away. Turning the Zap on again in Zapier adds it back."),
      confirmLabel: t("Remove"),
    }),
  });
  return (
    <IntegrationContent status={status} loadingLabel={msg("Loading Zapier connections")}>
      {view && (
        <ZapierBody view={view} isBusy={actions.isBusy} onRemoveApp={appRemoval.ask} onRemoveZap={zapRemoval.ask} />
      )}
      {appRemoval.dialog}
      {zapRemoval.dialog}
    </IntegrationContent>
  );
}

interface ZapierBodyProps {
  view: ZapierTeamView;
  isBusy: (id: string) => boolean;
  onRemoveApp: (grant: TeamOAuthGrant) => void;
  onRemoveZap: (zap: ZapierSubscription) => void;
}

function ZapierBody({ view, isBusy, onRemoveApp, onRemoveZap }: ZapierBodyProps) {
  const { t } = useTranslation();
  const { canManage, apps, subscriptions, appCount, subscriptionCount, limit } = view;
  if (appCount === 0 && subscriptionCount === 0) {
    return (
      <>
        <IntegrationConnectRow
          icon={<ZapierIcon />}
          name="Zapier"
          meta={t(ZAPIER_OFFER)}
          note={canManage ? null : t("Owners and admins can connect")}
        />
        {canManage && <ZapierGuideCard variant="intro" />}
      </>
    );
  }
  if (!canManage) {
    return (
      <>
        <IntegrationAccountRow
          icon={<ZapierIcon />}
          title={formatZapierSummary(appCount, subscriptionCount)}
          meta={t("Zapier connections for this team")}
        />
        <IntegrationCaption>{t("Only team owners and admins can manage Zapier.")}</IntegrationCaption>
      </>
    );
  }
  return (
    <>
      {subscriptionCount === 0 && <ZapierGuideCard variant="compact" />}
      {apps.length > 0 && (
        <IntegrationLinkedGroup title={t("Connected apps")}>
          {apps.map((grant) => (
            <ZapierAppRow key={grant.id} grant={grant} busy={isBusy(grant.id)} onRemove={() => onRemoveApp(grant)} />
          ))}
        </IntegrationLinkedGroup>
      )}
      <IntegrationLinkedGroup
        title={t("Zaps")}
        isEmpty={subscriptions.length === 0}
        empty={t("No Zaps yet. Turn on a Zap that starts with Tarnivex and it shows up here.")}
      >
        {subscriptions.map((zap) => (
          <ZapierSubscriptionRow key={zap.id} zap={zap} busy={isBusy(zap.id)} onRemove={() => onRemoveZap(zap)} />
        ))}
      </IntegrationLinkedGroup>
      <IntegrationCaption>
        {t("{{used}} of {{limit}} Zaps used", { used: subscriptionCount, limit })}
      </IntegrationCaption>
    </>
  );
}

interface Removable {
  busy: boolean;
  onRemove: () => void;
}

function ZapierAppRow({ grant, busy, onRemove }: Removable & { grant: TeamOAuthGrant }) {
  const { t } = useTranslation();
  const { client, user, status, lastUsedAt } = grant;
  return (
    <IntegrationRow
      icon={<ZapierIcon />}
      title={client.name}
      meta={integrationConnectedByMeta(user, "")}
      end={
        <>
          {status === "needs_attention" && (
            <Chip variant="status" tone="warning">
              {t("Needs attention")}
            </Chip>
          )}
          <IntegrationCaption>{lastUsedText(lastUsedAt)}</IntegrationCaption>
          <RowMenu
            namesRow
            label={t("Actions for {{name}} connected by {{username}}", { name: client.name, username: user.username })}
            items={integrationAccountMenuItems({ disconnect: onRemove })}
            disabled={busy}
          />
        </>
      }
    />
  );
}

function ZapierSubscriptionRow({ zap, busy, onRemove }: Removable & { zap: ZapierSubscription }) {
  const { t } = useTranslation();
  const { event, filters, createdBy, health, lastErrorCode, lastDeliveredAt } = zap;
  const title = t(getZapierEventLabel(event));
  const problem = health === "active" ? null : getZapierErrorCopy(lastErrorCode);
  const icon = <RdIcon name="trash" size="sm" />;
  return (
    <IntegrationRow
      title={title}
      meta={joinMeta(integrationConnectedByMeta(createdBy, ""), ...summarizeZapierHookFilters(filters))}
      error={problem && t(problem)}
      end={
        <>
          <HealthChip health={health} />
          <IntegrationCaption>
            {lastDeliveredAt
              ? t("Last run {{when}}", { when: formatRelativeTimeWithin(lastDeliveredAt) })
              : t("Never run")}
          </IntegrationCaption>
          <RowMenu
            namesRow
            label={t("Actions for Zap {{title}}", { title })}
            items={[{ id: "remove", label: t("Remove"), icon, destructive: true, onSelect: onRemove }]}
            disabled={busy}
          />
        </>
      }
    />
  );
}
