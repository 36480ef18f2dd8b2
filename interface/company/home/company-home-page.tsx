import { useMemo } from "react";
import { useAuth } from "../../auth/auth-context";
import { useTranslation } from "../../base/i18n";
import { SKELETON_LOADING_OPTIONS } from "../../base/use-smooth-loading";
import { companyAdminPath, companyDepartmentsHref } from "../../core/company/links";
import { Button } from "../../kit/button";
import { ButtonLink } from "../../kit/button-link";
import { Tooltip } from "../../kit/floating/tooltip";
import { PageHeader } from "../../kit/page/page-header";
import { PageShell } from "../../kit/page/page-shell";
import { RdIcon } from "../../kit/rd-icon";
import { AsyncContent } from "../../kit/states/async-content";
import { MetricCard, MetricCardSkeleton } from "../../kit/states/metric-card";
import { countWaitingOnUser } from "../approvals/model";
import { useCompanyApprovals } from "../approvals/use-company-approvals";
import { formatWaitingApprovalsCount } from "../approvals/waiting-count";
import { CompanyDepartments } from "../departments/list";
import { useDepartmentCreation } from "../departments/use-department-creation";
import { COMPANY_INVITE_ADMIN_HINT } from "../labels";
import { CompanyLoadAlert } from "../load-alert";
import { useOrgPermissions } from "../permissions";
import { CompanySection } from "../section";
import { CompanyHomeSkeleton } from "../skeletons";
import { useActiveCompany } from "../use-company";
import { summarizeCompanyWork } from "../work/totals";
import { useCompanyWork } from "../work/use-company-work";
import { formatFigure } from "./figure";
import { CompanyHomeRail } from "./rail";

export function CompanyHomePage() {
  const { t } = useTranslation();
  const { rootTeamId, company, departments, isLoading } = useActiveCompany();
  const work = useCompanyWork(rootTeamId);
  const creation = useDepartmentCreation();
  const hasDepartments = departments.length > 0;
  const actions = (
    <>
      <InviteAction rootTeamId={rootTeamId} />
      {hasDepartments && creation.button}
    </>
  );
  const manage = hasDepartments && (
    <ButtonLink variant="ghost" className="ui-btn--sm" to={companyDepartmentsHref(rootTeamId)}>
      {t("Manage")}
    </ButtonLink>
  );
  return (
    <PageShell tier="workspace" header={<PageHeader title={company.name} actions={actions} />}>
      <CompanyLoadAlert work={work} />
      <AsyncContent {...SKELETON_LOADING_OPTIONS} loading={isLoading} fallback={<CompanyHomeSkeleton />}>
        <div className="company-sections">
          <CompanyHomeMetrics {...work} />
          <div className="company-split">
            <CompanySection title={t("Departments")} action={manage}>
              <CompanyDepartments compact work={work.work} emptyAction={creation.button} />
            </CompanySection>
            <CompanyHomeRail />
          </div>
        </div>
      </AsyncContent>
      {creation.dialog}
    </PageShell>
  );
}

function InviteAction({ rootTeamId }: { rootTeamId: string }) {
  const { t } = useTranslation();
  const { can, hasLoaded } = useOrgPermissions(rootTeamId);
  const label = (
    <>
      <RdIcon name="userplus" size="sm" />
      <span>{t("Invite")}</span>
    </>
  );
  if (can("manageWorkspace") && can("inviteMembers")) {
    return <ButtonLink to={companyAdminPath(rootTeamId, "members")}>{label}</ButtonLink>;
  }
  return (
    hasLoaded && (
      <Tooltip content={t(COMPANY_INVITE_ADMIN_HINT)}>
        <Button disabled>{label}</Button>
      </Tooltip>
    )
  );
}

function CompanyHomeMetrics({ work, isLoading }: ReturnType<typeof useCompanyWork>) {
  const { t } = useTranslation();
  const { user } = useAuth();
  const { rootTeamId, company, departments } = useActiveCompany();
  const approvals = useCompanyApprovals(rootTeamId, "waiting");
  const totals = useMemo(() => (work.isRead ? summarizeCompanyWork(work) : null), [work]);
  const waiting =
    approvals.hasLoaded && !approvals.isUnavailable
      ? (formatWaitingApprovalsCount(countWaitingOnUser(approvals.items, user?.id), approvals.hasMore) ?? 0)
      : formatFigure(null);
  const { length: count } = departments;
  const across = count === 1 ? t("Across 1 department") : t("Across {{count}} departments", { count });
  return (
    <div className="metric-strip">
      <MetricCard label={t("People")} value={formatFigure(company.memberCount ?? 0)} />
      {isLoading ? (
        <>
          <MetricCardSkeleton />
          <MetricCardSkeleton />
        </>
      ) : (
        <>
          <MetricCard
            label={t("Open work")}
            value={formatFigure(totals?.openTasks)}
            delta={count > 0 ? across : null}
          />
          <MetricCard
            label={t("Projects at risk")}
            value={formatFigure(totals?.atRiskProjects)}
            tone={totals?.atRiskProjects ? "warning" : "neutral"}
            delta={totals?.activeProjects ? t("of {{count}} active", { count: totals.activeProjects }) : null}
          />
        </>
      )}
      <MetricCard label={t("Waiting on you")} value={waiting} delta={t("Approvals")} />
    </div>
  );
}
