import type { ComponentType } from "react";
import type { WidgetType } from "../board/catalogue";
import type { WidgetProps } from "../board/context";
import { InsightsWidget, ProgressWidget } from "./figures";
import { GoalsWidget, HabitsWidget, RoutinesWidget } from "./personal";
import { PlanningWidget, QuickCreateWidget, TeamsWidget } from "./shortcuts";
import { ProjectWidget, TasksWidget, UpcomingWidget } from "./tasks";
import "./widgets.css";

export const WIDGETS: Readonly<Record<WidgetType, ComponentType<WidgetProps>>> = {
  tasks_overview: TasksWidget,
  upcoming: UpcomingWidget,
  teams_preview: TeamsWidget,
  quick_actions: QuickCreateWidget,
  planning_prompt: PlanningWidget,
  personal_today: ProgressWidget,
  habits_today: HabitsWidget,
  goals_progress: GoalsWidget,
  routines_today: RoutinesWidget,
  insights_snapshot: InsightsWidget,
  project_pin: ProjectWidget,
};
