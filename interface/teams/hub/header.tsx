import { discoverTeamsHref, teamsHref } from "@shared/links/routes";
import type { ReactNode } from "react";
import { useNavigate } from "react-router";
import { useTranslation } from "../../base/i18n";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { PageHeader } from "../../kit/page/page-header";

const TAB_PATHS = { yours: teamsHref, discover: discoverTeamsHref };

export function TeamsHubHeader({ tab, actions }: { tab: keyof typeof TAB_PATHS; actions: ReactNode }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  return (
    <PageHeader
      title={t("Teams")}
      afterTitle={
        <SegmentedControl
          ariaLabel={t("Teams")}
          value={tab}
          options={[
            { value: "yours", label: t("Your teams") },
            { value: "discover", label: t("Discover") },
          ]}
          onChange={(chosen) => chosen !== tab && void navigate(TAB_PATHS[chosen])}
        />
      }
      actions={actions}
    />
  );
}
