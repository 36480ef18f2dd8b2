import { describeOAuthScopes, getOAuthGrantStatusCopy, type OAuthGrant } from "@shared/integrations/outside-apps";
import { useId, useState } from "react";
import { isConnectivityUserMessage, resolveErrorMessage } from "../../base/error-messages";
import { useTranslation } from "../../base/i18n";
import { SKELETON_LOADING_OPTIONS } from "../../base/use-smooth-loading";
import { Button } from "../../kit/button";
import { Chip } from "../../kit/chip";
import { FormAlert } from "../../kit/fields/form-alert";
import { RowMenu } from "../../kit/menus/row-menu";
import { Picture } from "../../kit/picture";
import { RdIcon } from "../../kit/rd-icon";
import {
  SettingsPanelMeasure,
  SettingsPanelTitle,
  SettingsSetGroup,
  SettingsSetHeading,
} from "../../kit/settings-rows";
import { SettingsSkeletonRow } from "../../kit/settings-skeletons";
import { AsyncContent } from "../../kit/states/async-content";
import { EmptyState } from "../../kit/states/empty-state";
import { repeated } from "../../kit/states/skeleton";
import { useToast } from "../../kit/toasts/toast-provider";
import { connectedApps } from "../connected-apps";
import { useIntegration } from "../kit/resource";
import { IntegrationCaption, IntegrationRow, integrationAccountMenuItems } from "../kit/rows";
import { IntegrationIconSkeleton, IntegrationStack } from "../kit/section";
import { useRemovalQuestion } from "../kit/use-removal-question";
import { useRowActions } from "../kit/use-row-actions";
import { lastUsedText } from "../kit/wording";
import { zapierViews } from "../zapier-view";
import {
  connectedAppInitial,
  disconnectConnectedAppCopy,
  isZapierClient,
  needsAttention,
  scopesSummaryText,
  sortOAuthGrants,
  teamsText,
} from "./grants";
import { ZAPIER_GUIDE_HREF, ZapierGuideButton } from "./zapier-guide";
import { ZapierIcon } from "./zapier-mark";
import "./apps.css";

export function ConnectedAppsPanel() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const apps = useIntegration(connectedApps, "me", { forceOnMount: true, refreshOnFocus: "force" });
  const rows = useRowActions();
  const removal = useRemovalQuestion<OAuthGrant>({
    async run({ id, client: { name } }) {
      await rows.run(id, {
        send: () => window.oauthProvider.revokeGrant(id),
        onDone: () => toast.success(t("{{name}} disconnected", { name })),
      });
      zapierViews.outdate();
      await apps.refresh();
    },
    failureMessage: (failure, { client }) =>
      resolveErrorMessage(failure, t("Couldn't disconnect {{name}}. Try again.", { name: client.name })),
    copy: ({ client }) => disconnectConnectedAppCopy(client.name),
  });
  const error = isConnectivityUserMessage(apps.error) ? null : apps.error;

  return (
    <SettingsPanelMeasure>
      <SettingsPanelTitle>{t("Connected apps")}</SettingsPanelTitle>
      <AsyncContent
        {...SKELETON_LOADING_OPTIONS}
        className="connected-apps"
        loading={apps.isLoading}
        label={t("Loading connected apps")}
        fallback={<ConnectedAppsSkeleton />}
      >
        {apps.value.length > 0 ? (
          <>
            <SettingsSetHeading>{t("Apps you've approved")}</SettingsSetHeading>
            <IntegrationStack>
              <FormAlert variant="error" message={error} />
              <SettingsSetGroup>
                {sortOAuthGrants(apps.value).map((grant) => (
                  <ConnectedAppRow
                    key={grant.id}
                    grant={grant}
                    busy={rows.isBusy(grant.id)}
                    onRevoke={() => removal.ask(grant)}
                  />
                ))}
              </SettingsSetGroup>
            </IntegrationStack>
          </>
        ) : apps.error || !apps.data ? (
          <EmptyState
            icon="link"
            title={t("Couldn't load connected apps")}
            hint={error ?? t("Check your connection and try again.")}
            action={<Button onClick={() => void apps.refresh()}>{t("Try again")}</Button>}
          />
        ) : (
          <ConnectedAppsEmpty />
        )}
      </AsyncContent>
      {removal.dialog}
    </SettingsPanelMeasure>
  );
}

const ConnectedAppsSkeleton = () => (
  <SettingsSetGroup>
    {repeated(2, () => (
      <SettingsSkeletonRow leading={<IntegrationIconSkeleton />} titleWidth="24%" metaWidth="46%" actionWidth={92} />
    ))}
  </SettingsSetGroup>
);

function ConnectedAppsEmpty() {
  const { t } = useTranslation();
  return (
    <EmptyState
      icon="link"
      title={t("No connected apps")}
      hint={
        ZAPIER_GUIDE_HREF
          ? t("Connect apps like Zapier from your team settings. Need help?")
          : t("Connect apps like Zapier from your team settings.")
      }
      action={ZAPIER_GUIDE_HREF && <ZapierGuideButton variant="ghost" />}
    />
  );
}

function ConnectedAppRow({ grant, busy, onRevoke }: { grant: OAuthGrant; busy: boolean; onRevoke: () => void }) {
  const { t } = useTranslation();
  const listId = useId();
  const [expanded, setExpanded] = useState(false);
  const { client, scopes } = grant;
  const { name } = client;
  const { activeTeamsText, inactiveTeamsText } = teamsText(grant);
  return (
    <IntegrationRow
      className="connected-app"
      icon={<AppLogo client={client} />}
      title={
        <>
          {name}{" "}
          {needsAttention(grant) && (
            <Chip variant="status" tone="warning" title={t(getOAuthGrantStatusCopy(grant.status))}>
              {t("Needs attention")}
            </Chip>
          )}
        </>
      }
      meta={
        <>
          <span className="connected-app__teams">{activeTeamsText}</span>
          {inactiveTeamsText && ` · ${inactiveTeamsText}`}
        </>
      }
      end={
        <>
          <IntegrationCaption>{lastUsedText(grant.lastUsedAt)}</IntegrationCaption>
          <RowMenu
            namesRow
            label={t("Actions for {{name}}", { name })}
            items={integrationAccountMenuItems({ disconnect: onRevoke })}
            disabled={busy}
          />
        </>
      }
    >
      <Button
        variant="ghost"
        size="sm"
        aria-expanded={expanded}
        aria-controls={expanded ? listId : undefined}
        onClick={() => setExpanded(!expanded)}
      >
        {scopesSummaryText(scopes.length)}
        <RdIcon name={expanded ? "down" : "right"} size="sm" />
      </Button>
      {expanded && (
        <ul id={listId} className="connected-app__scopes" aria-label={t("{{name}} permissions", { name })}>
          {describeOAuthScopes(scopes).map(({ scope, label }) => (
            <li key={scope}>
              <RdIcon name={scope.endsWith(":read") ? "eye" : "compose"} size="sm" />
              {t(label)}
            </li>
          ))}
        </ul>
      )}
    </IntegrationRow>
  );
}

const AppLogo = ({ client }: Pick<OAuthGrant, "client">) => (
  <Picture
    src={client.logoUrl}
    alt=""
    fallback={
      isZapierClient(client) ? <ZapierIcon /> : <span title={client.name}>{connectedAppInitial(client.name)}</span>
    }
  />
);
