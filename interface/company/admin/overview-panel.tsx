import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { SettingsRow, SettingsSetGroup, SettingsSetHeading } from "../../kit/settings-rows";
import { RenameDepartmentDialog } from "../departments/rename-dialog";
import { formatFigure } from "../home/figure";
import { useActiveCompany } from "../use-company";

export function AdminOverviewPanel() {
  const { t } = useTranslation();
  const { company, departments, unread } = useActiveCompany();
  const [isRenaming, setRenaming] = useState(false);
  return (
    <>
      <SettingsSetHeading>{t("Company")}</SettingsSetHeading>
      <SettingsSetGroup>
        <SettingsRow title={t("Name")} description={company.name}>
          <Button onClick={() => setRenaming(true)}>{t("Rename")}</Button>
        </SettingsRow>
      </SettingsSetGroup>
      <SettingsSetHeading>{t("People and structure")}</SettingsSetHeading>
      <SettingsSetGroup>
        <SettingsRow title={t("Members")}>{formatFigure(company.memberCount)}</SettingsRow>
        <SettingsRow title={t("Departments")}>
          {formatFigure(unread.has("departments") ? null : departments.length)}
        </SettingsRow>
      </SettingsSetGroup>
      <RenameDepartmentDialog
        open={isRenaming}
        subject="company"
        department={company}
        onClose={() => setRenaming(false)}
      />
    </>
  );
}
