import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { TaskDetailPropRow } from "../form/prop-row";
import { useTaskPanel } from "./panel-context";

/** An empty property shows "Add…", or just that it is empty if the user can't edit the task. */
export function EditableProp({ label, isSet, children }: { label: string; isSet: boolean; children: ReactNode }) {
  const { t } = useTranslation();
  const { canEdit } = useTaskPanel();
  return (
    <TaskDetailPropRow label={label}>
      {isSet || canEdit ? children : <span className="prop__value muted">{t("None", { context: "property" })}</span>}
    </TaskDetailPropRow>
  );
}
