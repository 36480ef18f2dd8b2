import { Button } from "../../../kit/button";
import { RdIcon, type RdIconName } from "../../../kit/rd-icon";
import { EmptyState } from "../../../kit/states/empty-state";
import { ProgressBar } from "../../../kit/states/progress-bar";

interface WidgetAction {
  label: string;
  run: () => void;
}

export interface WidgetEmptyProps {
  icon: RdIconName;
  title: string;
  hint: string;
  action?: WidgetAction | undefined;
}

export const WidgetEmpty = ({ action, ...texts }: WidgetEmptyProps) => (
  <EmptyState
    {...texts}
    compact
    action={
      action && (
        <Button variant="secondary" size="sm" onClick={() => action.run()}>
          {action.label}
        </Button>
      )
    }
  />
);

export const WidgetAddRow = ({ label, run }: WidgetAction) => (
  <button type="button" className="rd-add" onClick={() => run()}>
    <RdIcon name="plus" size="sm" />
    {label}
  </button>
);

export const RowMeter = ({ percent, label = `${percent}%` }: { percent: number; label?: string }) => (
  <div className="row-meter">
    <ProgressBar percent={percent} />
    <span>{label}</span>
  </div>
);
