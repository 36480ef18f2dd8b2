/*
 * Declares what a widget receives: its own layout item as a prop, and the edit mode and task rows
 * through context.
 */
import { provided } from "../../../base/provided";
import type { TodayTaskRows } from "../task-rows";
import type { DashboardLayoutItem } from "./layout";

export interface WidgetProps {
  item: DashboardLayoutItem;
}

/** Data that the board's widgets share. */
export const [BoardContext, useBoard] = provided<{ editing: boolean; rows: TodayTaskRows }>(
  "useBoard",
  "HomeWidgetsView",
);
