import { msg } from "@shared/i18n/msg";
import type { ComponentType } from "react";
import { useNavigate, useParams } from "react-router";
import { useTranslation } from "../../base/i18n";
import { companyAdminPath } from "../../core/company/links";
import { FormAlert } from "../../kit/fields/form-alert";
import { PageShell } from "../../kit/page/page-shell";
import { RdIcon, type RdIconName } from "../../kit/rd-icon";
import { SettingsPanelMeasure, SettingsPanelTitle } from "../../kit/settings-rows";
import { EmptyState } from "../../kit/states/empty-state";
import { SkeletonRegion } from "../../kit/states/skeleton";
import { useOrgPermissions } from "../permissions";
import { useActiveCompany } from "../use-company";
import { AdminHeader } from "./header";
import { AdminMembersPanel } from "./members-panel";
import { AdminOverviewPanel } from "./overview-panel";
import { AdminPermissionsPanel } from "./permissions-panel";
import { AdminSettingsSkeleton, type CompanyAdminTab } from "./skeleton";
import { AdminTeamsPanel } from "./teams-panel";
import "../../kit/library/split-page.css";
import "../../kit/panes/side-nav.css";
import "./admin-page.css";

interface AdminTab {
  id: CompanyAdminTab;
  label: string;
  icon: RdIconName;
  Panel: ComponentType;
  /** Set if the panel has its own header in the window bar. */
  hasOwnHeader?: boolean;
}

const ADMIN_TABS: readonly [AdminTab, ...AdminTab[]] = [
  { id: "overview", label: msg("Overview"), icon: "building", Panel: AdminOverviewPanel },
  { id: "members", label: msg("Members"), icon: "users", Panel: AdminMembersPanel, hasOwnHeader: true },
  { id: "teams", label: msg("Teams and Departments"), icon: "layers", Panel: AdminTeamsPanel },
  { id: "permissions", label: msg("Permissions"), icon: "shield", Panel: AdminPermissionsPanel },
];

export function CompanyAdminPage() {
  const { t } = useTranslation();
  const params = useParams();
  const { rootTeamId, error, refresh } = useActiveCompany();
  const permissions = useOrgPermissions(rootTeamId);
  const tab = ADMIN_TABS.find(({ id }) => id === params.tab) ?? ADMIN_TABS[0];
  const canManage = permissions.can("manageWorkspace");

  return (
    <PageShell
      tier="full"
      className="split-page"
      header={!(canManage && tab.hasOwnHeader) && <AdminHeader label={t(tab.label)} />}
    >
      <div className="company-admin">
        <AdminNav rootTeamId={rootTeamId} activeTab={tab.id} />
        <div key={tab.id} className="company-admin__content">
          <SettingsPanelMeasure>
            <SettingsPanelTitle>{t(tab.label)}</SettingsPanelTitle>
            {canManage ? (
              <>
                <FormAlert variant="error" message={error} onDismiss={() => void refresh({ force: true })} />
                <section aria-label={t(tab.label)}>
                  <tab.Panel />
                </section>
              </>
            ) : permissions.hasLoaded ? (
              <AdminDenied error={permissions.error} />
            ) : (
              <SkeletonRegion label={t("Loading")}>
                <AdminSettingsSkeleton tab={tab.id} />
              </SkeletonRegion>
            )}
          </SettingsPanelMeasure>
        </div>
      </div>
    </PageShell>
  );
}

function AdminNav({ rootTeamId, activeTab }: { rootTeamId: string; activeTab: CompanyAdminTab }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  return (
    <nav className="side-nav" aria-label={t("Company settings")}>
      <p>{t("Company")}</p>
      {ADMIN_TABS.map(({ id, label, icon }) => (
        <button
          key={id}
          type="button"
          aria-current={id === activeTab ? "page" : undefined}
          onClick={() => void navigate(companyAdminPath(rootTeamId, id), { replace: true })}
        >
          <RdIcon name={icon} size="sm" />
          <span>{t(label)}</span>
        </button>
      ))}
    </nav>
  );
}

function AdminDenied({ error }: { error: string | null }) {
  const { t } = useTranslation();
  return error ? (
    <FormAlert variant="error" message={error} />
  ) : (
    <EmptyState
      icon="lock"
      title={t("Only admins can open company settings")}
      hint={t("Ask a company admin if something here needs to change.")}
    />
  );
}
