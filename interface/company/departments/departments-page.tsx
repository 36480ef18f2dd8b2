import { useTranslation } from "../../base/i18n";
import { SKELETON_LOADING_OPTIONS } from "../../base/use-smooth-loading";
import { PageHeader } from "../../kit/page/page-header";
import { PageShell } from "../../kit/page/page-shell";
import { AsyncContent } from "../../kit/states/async-content";
import { CompanyLoadAlert } from "../load-alert";
import { CompanyListSkeleton } from "../skeletons";
import { useActiveCompany } from "../use-company";
import { useCompanyWork } from "../work/use-company-work";
import { CompanyDepartments } from "./list";
import { useDepartmentActions } from "./use-department-actions";
import { useDepartmentCreation } from "./use-department-creation";

export function DepartmentsPage() {
  const { t } = useTranslation();
  const { rootTeamId, departments, isLoading } = useActiveCompany();
  const work = useCompanyWork(rootTeamId);
  const actions = useDepartmentActions(rootTeamId);
  const creation = useDepartmentCreation();
  const hasAny = departments.length > 0;
  return (
    <PageShell
      tier="workspace"
      header={
        <PageHeader title={t("Departments")} meta={hasAny && departments.length} actions={hasAny && creation.button} />
      }
    >
      <CompanyLoadAlert work={work} />
      <AsyncContent {...SKELETON_LOADING_OPTIONS} loading={isLoading} fallback={<CompanyListSkeleton rows={5} />}>
        <CompanyDepartments
          work={work.work}
          menuItemsFor={actions.itemsFor}
          emptyHint={t("Create a department to group teams by function.")}
          emptyAction={creation.button}
        />
      </AsyncContent>
      {creation.dialog}
      {actions.dialogs}
    </PageShell>
  );
}
