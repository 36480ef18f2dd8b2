import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { Tooltip } from "../../kit/floating/tooltip";
import { IconButton } from "../../kit/icon-button";
import { RdIcon } from "../../kit/rd-icon";
import type { TodayLoopPhase } from "./day/phase";
import type { HomeViewMode } from "./view-mode";

export function HomeViewSwitch({ view, onChange }: { view: HomeViewMode; onChange: (view: HomeViewMode) => void }) {
  const { t } = useTranslation();
  return (
    <SegmentedControl
      ariaLabel={t("Home view")}
      options={[
        { value: "list", label: t("List"), icon: "list" },
        { value: "widgets", label: t("Widgets"), icon: "grid" },
      ]}
      value={view}
      onChange={onChange}
    />
  );
}

interface HomeBarActionsProps {
  view: HomeViewMode;
  editing: boolean;
  phase: TodayLoopPhase;
  onPhase: (phase: TodayLoopPhase) => void;
  onCustomize: () => void;
  onEdit: (editing: boolean) => void;
  onAddWidget: () => void;
  onNewTask: () => void;
}

export function HomeBarActions({ view, editing, phase, ...actions }: HomeBarActionsProps) {
  const { t } = useTranslation();
  if (view === "list") {
    return (
      <>
        <SegmentedControl
          ariaLabel={t("Day phase")}
          options={[
            { value: "morning", label: t("Morning"), icon: "sunrise" },
            { value: "now", label: t("Now") },
            { value: "evening", label: t("Evening"), icon: "moon" },
          ]}
          value={phase}
          onChange={actions.onPhase}
        />
        <SlidersButton label={t("Customize Today")} onClick={actions.onCustomize} />
      </>
    );
  }
  return editing ? (
    <>
      <Button variant="secondary" aria-label={t("Add widget")} onClick={actions.onAddWidget}>
        <RdIcon name="plus" size="sm" />
        {t("Add widget")}
      </Button>
      {/* A new element, so that the second click of a double click doesn't press "New task", which takes its place. */}
      <Button key="done" variant="primary" onClick={() => actions.onEdit(false)}>
        {t("Done", { context: "action" })}
      </Button>
    </>
  ) : (
    <>
      <SlidersButton label={t("Edit layout")} onClick={() => actions.onEdit(true)} />
      <Button variant="primary" aria-label={t("New task")} onClick={actions.onNewTask}>
        <RdIcon name="plus" size="sm" />
        {t("New task")}
      </Button>
    </>
  );
}

const SlidersButton = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <Tooltip content={label}>
    <IconButton icon="sliders" label={label} size="md" onClick={onClick} />
  </Tooltip>
);
