import type { DriveLinkKind } from "@shared/productivity/task-links";
import { useTranslation } from "../../../base/i18n";
import { useCloudConnectActions } from "../../../integrations/cloud/connections";
import { getCloudProvider } from "../../../integrations/cloud/providers";
import { OAuthWaitingNotice } from "../../../integrations/connect/oauth-waiting-notice";
import { Banner } from "../../../kit/banner";
import { Button } from "../../../kit/button";

/** Offers to connect a drive if the team has no files yet. */
export function CloudConnectBanner({ teamId, provider }: { teamId: string; provider: DriveLinkKind }) {
  const { t } = useTranslation();
  const { label, bannerHint, Icon } = getCloudProvider(provider);
  const { busyKey, connectingProvider, connect, cancelConnect } = useCloudConnectActions(teamId);
  return (
    <Banner
      icon={<Icon size={18} />}
      title={label}
      action={
        connectingProvider === provider ? (
          <OAuthWaitingNotice onCancel={() => void cancelConnect(provider)} />
        ) : (
          <Button variant="primary" size="sm" loading={busyKey === provider} onClick={() => void connect(provider)}>
            {t("Connect {{label}}", { label })}
          </Button>
        )
      }
    >
      {bannerHint}
    </Banner>
  );
}
