import { SyncStatusIndicator } from "../../kit/states/sync-status-indicator";
import { usePlanningPrefs } from "./store";
import type { PlanningText } from "./texts";

interface PlanningSyncIndicatorProps {
  idleLabel?: string;
  /** The text beside the indicator, which counts as saving while it waits to be sent. */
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
