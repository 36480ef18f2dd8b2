import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { RdIcon } from "../../kit/rd-icon";
import { useOrgPermissions } from "../permissions";
import { useActiveCompany } from "../use-company";
import { CreateDepartmentDialog } from "./create-dialog";

/**
 * The "New department" button, if the user may create one, and its dialog. The dialog is separate, because the button
 * disappears with the first department.
 */
export function useDepartmentCreation() {
  const { t } = useTranslation();
  const { can } = useOrgPermissions(useActiveCompany().rootTeamId);
  const [open, setOpen] = useState(false);
  return {
    button: can("createDepartments") && (
      <Button variant="primary" onClick={() => setOpen(true)}>
        <RdIcon name="plus" size="sm" />
        <span>{t("New department")}</span>
      </Button>
    ),
    dialog: <CreateDepartmentDialog open={open} onClose={() => setOpen(false)} />,
  };
}
