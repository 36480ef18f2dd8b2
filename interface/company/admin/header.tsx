import { useTranslation } from "../../base/i18n";
import { companyAdminPath } from "../../core/company/links";
import { PageHeader, type PageHeaderProps } from "../../kit/page/page-header";
import { useActiveCompany } from "../use-company";

export function AdminHeader({ label, ...header }: { label: string } & Pick<PageHeaderProps, "meta" | "actions">) {
  const { t } = useTranslation();
  const crumb = { to: companyAdminPath(useActiveCompany().rootTeamId), label: t("Company settings") };
  return <PageHeader {...header} title={label} crumbs={[crumb]} />;
}
