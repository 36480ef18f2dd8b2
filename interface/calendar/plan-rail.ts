import { useSyncExternalStore } from "react";
import { createBus } from "../base/bus";
import type { CalendarMode } from "../core/calendar/address";
import { readScopedStorageItem, writeScopedStorageItem } from "../data/scoped-storage";
import type { PaneSizePreset } from "../kit/panes/pane-size";

export const CALENDAR_PLAN_RAIL_RESIZE: PaneSizePreset = {
  axis: "horizontal",
  storageKey: "tarnivex.calendar.plan-rail-width",
  cssVarName: "--calendar-plan-rail-width",
  defaultSize: 280,
  minSize: 240,
  maxSize: 420,
};

const HIDDEN_KEY = "tarnivex:calendar-plan-rail-hidden";
const changes = createBus();

export const readPlanRailHidden = (): boolean => readScopedStorageItem(HIDDEN_KEY) === "1";

export function setPlanRailHidden(hidden: boolean): void {
  writeScopedStorageItem(HIDDEN_KEY, hidden ? "1" : "0");
  changes.notify();
}

export const usePlanRailHidden = () =>
  [useSyncExternalStore(changes.subscribe, readPlanRailHidden), setPlanRailHidden] as const;

export const planRailAvailable = (mode: CalendarMode): boolean => mode === "month";
export const showPlanRail = (mode: CalendarMode, hidden: boolean): boolean => planRailAvailable(mode) && !hidden;
