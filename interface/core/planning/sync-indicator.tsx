import { SyncStatusIndicator } from "../../kit";
import { usePlanningPrefs } from "./store";
import type { PlanningText } from "./texts";

interface PlanningSyncIndicatorProps {
  idleLabel?: string;
  /** The text that it stands beside, which counts as saving while it waits. */
  text?: PlanningText;
}

export function PlanningSyncIndicator({ idleLabel, text }: PlanningSyncIndicatorProps) {
  const { isRead, isSaving, error } = usePlanningPrefs();
  const saving = isSaving || text?.isSaving === true;
  return (
    <SyncStatusIndicator
      isSaving={saving}
      error={text?.error ?? error}
      idleLabel={isRead && !saving ? idleLabel : undefined}
    />
  );
}
