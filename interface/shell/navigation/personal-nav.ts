import { msg } from "@shared/i18n/msg";
import type { Task } from "@shared/productivity/tasks";
import { scopedInsightsHref, type WorkspaceScope } from "../../app/routes/scope";
import type { RdIconName } from "../../kit/rd-icon";

export interface NavItem {
  id: string;
  label: string;
  icon: RdIconName;
  to: string;
  /** Only highlighted on exactly this path. */
  end?: boolean;
  count?: "tasks";
  tourTarget?: string;
}

interface NavGroup {
  id: string;
  label: string | null;
  items: readonly NavItem[];
}

export const PERSONAL_NAV_GROUPS: readonly NavGroup[] = [
  {
    id: "primary",
    label: null,
    items: [
      { id: "today", label: msg("Today"), icon: "sun", to: "/home", end: true, tourTarget: "home-nav" },
      { id: "tasks", label: msg("Tasks"), icon: "tasks", to: "/home/tasks", count: "tasks", tourTarget: "tasks-nav" },
      { id: "notes", label: msg("Notes"), icon: "note", to: "/home/notes" },
    ],
  },
  {
    id: "planning",
    label: msg("Planning"),
    items: [
      { id: "calendar", label: msg("Calendar"), icon: "calendar", to: "/home/calendar" },
      { id: "goals", label: msg("Goals"), icon: "target", to: "/home/goals" },
      { id: "habits", label: msg("Habits"), icon: "flame", to: "/home/habits" },
      { id: "projects", label: msg("Projects"), icon: "folder", to: "/home/projects" },
      { id: "recurring", label: msg("Recurring"), icon: "repeat", to: "/home/recurring-tasks" },
      { id: "insights", label: msg("Insights"), icon: "chart", to: "/home/insights", tourTarget: "insights-nav" },
    ],
  },
  {
    id: "library",
    label: msg("Library"),
    items: [
      { id: "templates", label: msg("Templates"), icon: "grid", to: "/home/templates" },
      { id: "archive", label: msg("Archive"), icon: "archive", to: "/home/archive" },
    ],
  },
];

export const resolveSidebarNavHref = (entry: Pick<NavItem, "id" | "to">, scope: WorkspaceScope): string =>
  entry.id === "insights" ? scopedInsightsHref(scope) : entry.to;

export const countOpenTasks = (tasks: readonly Pick<Task, "status" | "archivedAt">[]): number =>
  tasks.filter(({ status, archivedAt }) => status !== "done" && !archivedAt).length;
