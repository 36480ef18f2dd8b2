import type { LifeContext } from "@shared/common/life-context";
import { msg } from "@shared/i18n/msg";
import { translateLabels, useTranslation } from "../../base/i18n";
import type { CalendarMode } from "../../core/calendar/address";
import { getPrimaryColor, LIFE_CONTEXT_SHORT_LABELS } from "../../data/life-context";
import { Button, RdIcon, SegmentedControl } from "../../kit";
import { shiftCalAnchor } from "../model/calendar-period";
import { useTasks } from "../store/context";
import { OptionRow, OptionSelect } from "./option-rows";

interface CalendarPeriodNavProps {
  mode: CalendarMode;
  /** Any moment of the period on show. */
  anchor: Date;
  onAnchorChange: (anchor: Date) => void;
}

export function CalendarPeriodNav({ mode, anchor, onAnchorChange }: CalendarPeriodNavProps) {
  const { t } = useTranslation();
  const step = (direction: 1 | -1, icon: "left" | "right", name: string) => (
    <Button
      variant="ghost"
      size="sm"
      className="ui-btn--icon"
      aria-label={name}
      title={name}
      onClick={() => onAnchorChange(shiftCalAnchor(mode, anchor, direction))}
    >
      <RdIcon name={icon} size="sm" />
    </Button>
  );
  return (
    <>
      {step(-1, "left", t("Previous {{noun}}", { noun: mode }))}
      {step(1, "right", t("Next {{noun}}", { noun: mode }))}
      <Button size="sm" onClick={() => onAnchorChange(new Date())}>
        {t("Today")}
      </Button>
    </>
  );
}

const CAL_MODE_OPTIONS = [
  { value: "day", label: msg("Day") },
  { value: "week", label: msg("Week") },
  { value: "month", label: msg("Month") },
] as const;

interface CalendarRangeControlProps {
  mode: CalendarMode;
  onModeChange: (mode: CalendarMode) => void;
}

export function CalendarRangeControl({ mode, onModeChange }: CalendarRangeControlProps) {
  const { t } = useTranslation();
  return (
    <SegmentedControl
      ariaLabel={t("Calendar range")}
      options={translateLabels(CAL_MODE_OPTIONS, t)}
      value={mode}
      onChange={onModeChange}
    />
  );
}

const COLOR_MODE_OPTIONS = [
  { value: "context", label: "Workspace" },
  { value: "category", label: "Category" },
  { value: "priority", label: "Priority" },
] as const;

/** Colouring by workspace takes the overlay that shows both. */
export function CalendarColorDisplayRow({ overlayEnabled = false }: { overlayEnabled?: boolean }) {
  const { t } = useTranslation();
  const { calendarColorMode, setCalendarColorMode } = useTasks();
  return (
    <OptionRow label={t("Color")}>
      <OptionSelect
        name={t("Color tasks by")}
        value={calendarColorMode}
        options={COLOR_MODE_OPTIONS.filter(({ value }) => overlayEnabled || value !== "context")}
        onChange={setCalendarColorMode}
      />
    </OptionRow>
  );
}

interface CalendarWorkspaceSourceControlProps {
  sources: Record<LifeContext, boolean>;
  onSelect: (choice: LifeContext | "both") => void;
}

export function CalendarWorkspaceSourceControl({ sources, onSelect }: CalendarWorkspaceSourceControlProps) {
  const { t } = useTranslation();
  const workspace = (value: LifeContext) => ({
    value,
    label: (
      <>
        <i className="ui-dot" style={{ "--dot": getPrimaryColor(value) }} />
        {t(LIFE_CONTEXT_SHORT_LABELS[value])}
      </>
    ),
  });
  return (
    <SegmentedControl<LifeContext | "both">
      ariaLabel={t("Calendar sources")}
      options={[
        workspace("personal"),
        { value: "both", label: t("Both"), ariaLabel: t("Both workspaces") },
        workspace("business"),
      ]}
      value={sources.business ? (sources.personal ? "both" : "business") : "personal"}
      onChange={onSelect}
    />
  );
}
