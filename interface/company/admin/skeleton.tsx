import { type SettingsSkeletonGroup, SettingsSkeletonGroups } from "../../kit/settings-skeletons";
import { CompanyListSkeleton } from "../skeletons";

export type CompanyAdminTab = "overview" | "members" | "teams" | "permissions";

const FIGURE = { titleWidth: 88, valueWidth: 24 };
const SELECT = { titleWidth: 168, actionWidth: 180 };

const SETTINGS_TAB_GROUPS: Partial<Record<CompanyAdminTab, readonly SettingsSkeletonGroup[]>> = {
  overview: [{ rows: [{ titleWidth: 56, actionWidth: 76 }] }, { rows: [FIGURE, FIGURE] }],
  permissions: [{ rows: [SELECT, SELECT, SELECT, SELECT] }, { rows: [SELECT, { titleWidth: 260, actionWidth: 36 }] }],
};

export function AdminSettingsSkeleton({ tab }: { tab: CompanyAdminTab }) {
  const groups = SETTINGS_TAB_GROUPS[tab];
  return (
    <div aria-hidden="true">
      {groups ? <SettingsSkeletonGroups groups={groups} /> : <CompanyListSkeleton rows={5} />}
    </div>
  );
}
