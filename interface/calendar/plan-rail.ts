import type { CalendarMode } from "../core/calendar/address";
import { createScopedPreference } from "../data/scoped-storage";
import type { PaneSizePreset } from "../kit/panes/pane-size";

export const CALENDAR_PLAN_RAIL_RESIZE: PaneSizePreset = {
  axis: "horizontal",
  storageKey: "tarnivex.calendar.plan-rail-width",
  cssVarName: "--calendar-plan-rail-width",
  defaultSize: 280,
  minSize: 240,
  maxSize: 420,
};

export const CALENDAR_PLAN_RAIL_ID = "calendar-plan-rail";

const hiddenFlag = createScopedPreference(
  "tarnivex:calendar-plan-rail-hidden",
  (stored) => stored === "1",
  (hidden) => (hidden ? "1" : "0"),
);

export const { read: readPlanRailHidden, write: setPlanRailHidden } = hiddenFlag;

export const usePlanRailHidden = () => [hiddenFlag.useValue(), setPlanRailHidden] as const;

export const planRailAvailable = (mode: CalendarMode): boolean => mode === "month";
export const showPlanRail = (mode: CalendarMode, hidden: boolean): boolean => planRailAvailable(mode) && !hidden;
