import { useMemo } from "react";
import { useTranslation } from "../../base/i18n";
import { SKELETON_LOADING_OPTIONS } from "../../base/use-smooth-loading";
import { PageHeader } from "../../kit/page/page-header";
import { PageShell } from "../../kit/page/page-shell";
import { AsyncContent } from "../../kit/states/async-content";
import { MetricCard, MetricStripSkeleton } from "../../kit/states/metric-card";
import { CompanyDepartments } from "../departments/list";
import { useDepartmentCreation } from "../departments/use-department-creation";
import { CompanyLoadAlert } from "../load-alert";
import { CompanySection } from "../section";
import { CompanyListSkeleton } from "../skeletons";
import { useActiveCompany } from "../use-company";
import { summarizeCompanyWork } from "../work/totals";
import { useCompanyWork } from "../work/use-company-work";
import { formatFigure } from "./figure";

export function CompanyDashboardsPage() {
  const { t } = useTranslation();
  const { rootTeamId, company, departments, unread, isLoading } = useActiveCompany();
  const loaded = useCompanyWork(rootTeamId);
  const { work } = loaded;
  const creation = useDepartmentCreation();
  const totals = useMemo(() => (work.isRead ? summarizeCompanyWork(work) : null), [work]);
  const departmentCount = unread.has("departments") ? null : departments.length;
  return (
    <PageShell tier="workspace" header={<PageHeader title={t("Dashboards")} />}>
      <CompanyLoadAlert work={loaded} />
      <AsyncContent
        {...SKELETON_LOADING_OPTIONS}
        loading={isLoading || loaded.isLoading}
        fallback={<DashboardsSkeleton />}
      >
        <div className="company-sections">
          <div className="metric-strip">
            <MetricCard label={t("People")} value={formatFigure(company.memberCount ?? 0)} />
            <MetricCard label={t("Departments")} value={formatFigure(departmentCount)} />
            <MetricCard label={t("Active projects")} value={formatFigure(totals?.activeProjects)} />
            <MetricCard label={t("Open tasks")} value={formatFigure(totals?.openTasks)} />
          </div>
          <CompanySection title={t("By department")}>
            <CompanyDepartments
              compact
              work={work}
              emptyHint={t("Create a department to see work broken down by function.")}
              emptyAction={creation.button}
            />
          </CompanySection>
        </div>
      </AsyncContent>
      {creation.dialog}
    </PageShell>
  );
}

const DashboardsSkeleton = () => (
  <div className="company-sections">
    <MetricStripSkeleton />
    <CompanyListSkeleton rows={4} />
  </div>
);
