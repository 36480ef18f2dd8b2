import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { TaskDetailPropRow } from "../form/prop-row";
import { useTaskPanel } from "./panel-context";

/** An empty property invites to add something. Who may not edit the task is only told that it is empty. */
export function EditableProp({ label, isSet, children }: { label: string; isSet: boolean; children: ReactNode }) {
  const { t } = useTranslation();
  const { canEdit } = useTaskPanel();
  return (
    <TaskDetailPropRow label={label}>
      {isSet || canEdit ? children : <span className="prop__value muted">{t("None")}</span>}
    </TaskDetailPropRow>
  );
}
