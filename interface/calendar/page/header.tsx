import { msg } from "@shared/i18n/msg";
import { translateLabels, useTranslation } from "../../base/i18n";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { SettingsSwitch } from "../../kit/fields/switch";
import { MenuSeparator } from "../../kit/menus/menu-item";
import { PageHeader } from "../../kit/page/page-header";
import {
  CalendarColorDisplayRow,
  CalendarPeriodLabel,
  CalendarPeriodNav,
  CalendarPeriodRow,
  CalendarRangeControl,
  CalendarWorkspaceSourceControl,
} from "../../tasks/page/calendar-controls";
import { TasksDisplayMenu } from "../../tasks/page/display-menu";
import { TasksBarFilter } from "../../tasks/page/filters/filter-button";
import { OptionRow } from "../../tasks/page/option-rows";
import { setOverlayChoice, useOverlaySources } from "../../tasks/views/calendar/overlay-choice";
import { CALENDAR_PLAN_RAIL_ID, planRailAvailable, usePlanRailHidden } from "../plan-rail";
import { ExternalCalendarTools } from "./external-tools";
import type { CalendarPageState } from "./use-page-state";

const SOURCE_OPTIONS = [
  { value: "tarnivex", label: msg("Tarnivex"), ariaLabel: "Tarnivex tasks" },
  { value: "google", label: msg("Google"), ariaLabel: "Google Calendar" },
  { value: "outlook", label: msg("Outlook"), ariaLabel: "Outlook calendar" },
] as const;

interface WithState {
  state: CalendarPageState;
}

export function CalendarPageHeader({ state }: WithState) {
  const { mode, anchor } = state;
  return (
    <>
      <PageHeader
        className="cal-title"
        title={<CalendarPeriodLabel mode={mode} anchor={anchor} />}
        afterTitle={<CalendarPeriodNav mode={mode} anchor={anchor} onAnchorChange={state.setAnchor} />}
        actions={
          <>
            <CalendarRangeControl mode={mode} onModeChange={state.setMode} />
            <SourceTools state={state} />
          </>
        }
      />
      <CalendarPeriodRow />
    </>
  );
}

/** The "Display" button is the same for all sources, so that its panel stays open when the source changes. */
function SourceTools({ state }: WithState) {
  const { source } = state;
  const showsTasks = source === "tarnivex";
  return (
    <>
      {showsTasks ? <TasksBarFilter /> : <ExternalCalendarTools provider={source} />}
      <TasksDisplayMenu
        withoutTaskRows={!showsTasks}
        leadingRows={
          <>
            <CalendarSourceRow state={state} />
            {planRailAvailable(state.mode) && <PlanRailSwitch />}
            {showsTasks && <CalendarDisplayRows />}
          </>
        }
      />
    </>
  );
}

function CalendarDisplayRows() {
  const { t } = useTranslation();
  return (
    <>
      <MenuSeparator />
      <CalendarColorDisplayRow overlayEnabled />
      <OptionRow label={t("Workspaces")} stacked>
        <CalendarWorkspaceSourceControl sources={useOverlaySources()} onSelect={setOverlayChoice} />
      </OptionRow>
      <MenuSeparator />
    </>
  );
}

function CalendarSourceRow({ state }: WithState) {
  const { t } = useTranslation();
  return (
    <OptionRow label={t("Source")} stacked>
      <SegmentedControl
        ariaLabel={t("Calendar source")}
        options={translateLabels(SOURCE_OPTIONS, t)}
        value={state.source}
        onChange={state.setSource}
      />
    </OptionRow>
  );
}

function PlanRailSwitch() {
  const { t } = useTranslation();
  const [hidden, setHidden] = usePlanRailHidden();
  return (
    <OptionRow label={t("Month plan")}>
      <SettingsSwitch
        checked={!hidden}
        ariaLabel={t("Month plan")}
        title={hidden ? t("Show month plan") : t("Hide month plan")}
        controls={hidden ? undefined : CALENDAR_PLAN_RAIL_ID}
        onToggle={() => setHidden(!hidden)}
      />
    </OptionRow>
  );
}
