import type { LifeContext } from "@shared/common/life-context";
import { msg } from "@shared/i18n/msg";
import type { ReactNode } from "react";
import { translateLabels, useTranslation } from "../../base/i18n";
import type { CalendarMode } from "../../core/calendar/address";
import { formatCalPeriodLabel, shiftCalAnchor } from "../../core/calendar/period";
import { getPrimaryColor, LIFE_CONTEXT_SHORT_LABELS } from "../../data/life-context";
import { Button } from "../../kit/button";
import { classNames } from "../../kit/class-names";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { IconButton } from "../../kit/icon-button";
import { useTasks } from "../store/context";
import {
  type CalendarOverlaySources,
  type OverlayChoice,
  overlayChoiceFromSources,
} from "../views/calendar/overlay-choice";
import { OptionRow, OptionSelect } from "./option-rows";
import "./calendar-controls.css";

interface CalendarPeriodNavProps {
  mode: CalendarMode;
  /** Any time within the visible period. */
  anchor: Date;
  onAnchorChange: (anchor: Date) => void;
}

const PERIOD_NOUNS: Record<CalendarMode, string> = { day: msg("day"), week: msg("week"), month: msg("month") };

export function CalendarPeriodNav({ mode, anchor, onAnchorChange }: CalendarPeriodNavProps) {
  const { t } = useTranslation();
  const noun = t(PERIOD_NOUNS[mode]);
  const step = (direction: 1 | -1, icon: "left" | "right", name: string) => (
    <IconButton
      icon={icon}
      label={name}
      title
      onClick={() => onAnchorChange(shiftCalAnchor(mode, anchor, direction))}
    />
  );
  return (
    <div className="cal-nav">
      {step(-1, "left", t("Previous {{noun}}", { noun }))}
      {step(1, "right", t("Next {{noun}}", { noun }))}
      <Button size="sm" onClick={() => onAnchorChange(new Date())}>
        {t("Today")}
      </Button>
    </div>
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
      className="cal-range"
      ariaLabel={t("Calendar range")}
      options={translateLabels(CAL_MODE_OPTIONS, t)}
      value={mode}
      onChange={onModeChange}
    />
  );
}

/** Shown below the window bar if there isn't enough space in it. */
export function CalendarPeriodRow({ caption, className }: { caption?: ReactNode; className?: string }) {
  const { calMode, calAnchor, setCalMode, setCalAnchor } = useTasks();
  return (
    <div className={classNames("cal-period-row", className)}>
      {caption}
      <CalendarPeriodNav mode={calMode} anchor={calAnchor} onAnchorChange={setCalAnchor} />
      <CalendarRangeControl mode={calMode} onModeChange={setCalMode} />
    </div>
  );
}

export const CalendarPeriodLabel = ({ mode, anchor }: { mode: CalendarMode; anchor: Date }) => (
  <span className="clip" aria-live="polite" title={formatCalPeriodLabel(mode, anchor)}>
    {formatCalPeriodLabel(mode, anchor)}
  </span>
);

const COLOR_MODE_OPTIONS = [
  { value: "context", label: "Workspace" },
  { value: "category", label: "Category" },
  { value: "priority", label: "Priority" },
] as const;

/** Colours by workspace are only available if both workspaces are shown. */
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
  sources: CalendarOverlaySources;
  onSelect: (choice: OverlayChoice) => void;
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
    <SegmentedControl<OverlayChoice>
      ariaLabel={t("Calendar sources")}
      options={[
        workspace("personal"),
        { value: "both", label: t("Both"), ariaLabel: t("Both workspaces") },
        workspace("business"),
      ]}
      value={overlayChoiceFromSources(sources)}
      onChange={onSelect}
    />
  );
}
