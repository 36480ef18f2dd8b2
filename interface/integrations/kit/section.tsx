import type { TeamRole } from "@shared/teams/roles";
import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { LOADING_SHOW_DELAY_MS } from "../../base/use-smooth-loading";
import { FormAlert } from "../../kit/fields/form-alert";
import { Hero } from "../../kit/page/hero";
import { SettingsPanelMeasure, SettingsSetGroup } from "../../kit/settings-rows";
import { SettingsSkeletonRow } from "../../kit/settings-skeletons";
import { AsyncContent } from "../../kit/states/async-content";
import { SkeletonBlock } from "../../kit/states/skeleton";
import { IntegrationRowIcon } from "./rows";
import "./section.css";

export interface TeamSectionProps {
  teamId: string;
  callerRole: TeamRole;
}

interface IntegrationDetailLayoutProps {
  icon: ReactNode;
  name: string;
  description: string;
  children: ReactNode;
}

/** The page of one integration. */
export const IntegrationDetailLayout = ({ icon, name, description, children }: IntegrationDetailLayoutProps) => (
  <SettingsPanelMeasure>
    <IntegrationStack>
      <Hero mark={<IntegrationRowIcon large>{icon}</IntegrationRowIcon>} title={name}>
        {description}
      </Hero>
      {children}
    </IntegrationStack>
  </SettingsPanelMeasure>
);

/** Arranges messages, groups and texts below each other. */
export const IntegrationStack = ({ children }: { children: ReactNode }) => (
  <div className="service-stack">{children}</div>
);

interface IntegrationContentProps {
  /** The result of `useIntegration`. */
  status: { isLoading: boolean; loadError: string | null };
  /** In English. */
  loadingLabel: string;
  skeleton?: ReactNode;
  children: ReactNode;
}

/** Shows an integration's content once it has loaded, or the error of loading it. */
export function IntegrationContent({ status, loadingLabel, skeleton, children }: IntegrationContentProps) {
  const { t } = useTranslation();
  return (
    <AsyncContent
      loading={status.isLoading}
      label={t(loadingLabel)}
      showDelay={LOADING_SHOW_DELAY_MS}
      fallback={skeleton ?? <TeamSettingsIntegrationsSkeleton />}
    >
      <IntegrationStack>
        <FormAlert variant="error" message={status.loadError} />
        {children}
      </IntegrationStack>
    </AsyncContent>
  );
}

export const IntegrationIconSkeleton = () => <SkeletonBlock width={32} height={32} radius="var(--radius-md)" />;

/** The placeholder of an account's row. */
export const IntegrationConnectSkeleton = () => (
  <SettingsSetGroup>
    <SettingsSkeletonRow leading={<IntegrationIconSkeleton />} titleWidth="30%" metaWidth="60%" actionWidth={88} />
  </SettingsSetGroup>
);

const TeamSettingsIntegrationsSkeleton = () => (
  <SettingsSetGroup>
    <SettingsSkeletonRow titleWidth="30%" metaWidth="60%" actionWidth={96} />
    <SettingsSkeletonRow titleWidth="45%" metaWidth="60%" />
    <SettingsSkeletonRow titleWidth="45%" metaWidth="60%" />
  </SettingsSetGroup>
);
