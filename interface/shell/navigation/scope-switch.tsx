import { teamDetailHref } from "@shared/links/routes";
import type { WorkspaceScope } from "../../app/routes/scope";
import { useWorkspaceScope } from "../../app/routes/use-workspace-scope";
import { useTranslation } from "../../base/i18n";
import { useOpenPage } from "../../base/open-page";
import { useOptionalCompany } from "../../company/use-company";
import { companyHomePath } from "../../core/company/links";
import { useUnsavedChangesGuard } from "../../kit/dialog/unsaved-changes";
import { SegmentedControl } from "../../kit/fields/segmented-control";

export function resolveSidebarScopeSwitch(scope: WorkspaceScope, companyRootIds: ReadonlySet<string>) {
  const rootTeamId = scope.companyRootId ?? scope.teamId;
  if (!rootTeamId || scope.kind === "personal" || (scope.kind === "team" && !companyRootIds.has(rootTeamId))) {
    return null;
  }
  const hrefs = { team: teamDetailHref(rootTeamId), company: companyHomePath(rootTeamId) };
  return { rootTeamId, active: scope.kind, hrefs };
}

/** Switches between a company's pages and its team page. */
export function SidebarScopeSwitch() {
  const { t } = useTranslation();
  const openPage = useOpenPage();
  const guard = useUnsavedChangesGuard();
  const company = useOptionalCompany();
  const views = resolveSidebarScopeSwitch(useWorkspaceScope(), new Set(company?.companies.map(({ id }) => id)));
  return (
    views && (
      <SegmentedControl
        ariaLabel={t("Workspace view")}
        options={[
          { value: "team", label: t("Team"), icon: "users" },
          { value: "company", label: t("Company"), icon: "building" },
        ]}
        value={views.active}
        onChange={(view) => {
          if (view === views.active) {
            return;
          }
          guard(() => {
            if (view === "company") {
              company?.setPreferredRootTeamId(views.rootTeamId);
            }
            openPage(views.hrefs[view]);
          });
        }}
      />
    )
  );
}
