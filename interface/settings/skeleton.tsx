import { useTranslation } from "../base/i18n";
import { PageShell } from "../kit/page/page-shell";
import { SettingsPanelMeasure, SettingsPanelTitle } from "../kit/settings-rows";
import { type SettingsSkeletonGroup, SettingsSkeletonGroups } from "../kit/settings-skeletons";
import { SkeletonRegion, SkeletonText } from "../kit/states/skeleton";

const PANEL_GROUPS: readonly SettingsSkeletonGroup[] = [
  {
    rows: [
      { titleWidth: "22%", metaWidth: "46%", actionWidth: 84 },
      { titleWidth: "18%", actionWidth: 200 },
      { titleWidth: "26%", actionWidth: 200 },
    ],
  },
  {
    rows: [
      { titleWidth: "32%", metaWidth: "54%", actionWidth: 36 },
      { titleWidth: "24%", metaWidth: "42%", actionWidth: 36 },
    ],
  },
];

export function SettingsPanelSkeleton() {
  const { t } = useTranslation();
  return (
    <SkeletonRegion label={t("Loading settings")}>
      <SettingsPanelMeasure>
        <SettingsPanelTitle>
          <SkeletonText width={120} />
        </SettingsPanelTitle>
        <SettingsSkeletonGroups groups={PANEL_GROUPS} />
      </SettingsPanelMeasure>
    </SkeletonRegion>
  );
}

export const SettingsPageSkeleton = () => (
  <PageShell tier="focused">
    <SettingsPanelSkeleton />
  </PageShell>
);
