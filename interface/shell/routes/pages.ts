import type { ComponentType } from "react";
import { readLastOpenedRoute, resolveAppLaunchPath, resolveRendererRoutePath } from "../../app/launch-path";
import { findRoutePattern, type RoutePattern } from "../../app/routes/table";
import { type LazyPage, lazyPage } from "../../base/lazy-page";
import { getScopedStorageUserId } from "../../data/scoped-storage";
import type { PageSkeleton } from "./fallbacks";

/** For pages that aren't the default export of their module. */
const named = <Name extends string>(load: () => Promise<Record<NoInfer<Name>, ComponentType>>, name: Name) =>
  lazyPage(async () => ({ default: (await load())[name] }));

const redirects = () => import("./redirects");
const detailRedirects = () => import("../../core/personal/links");
const approvals = named(() => import("../../company/approvals/approvals-page"), "CompanyApprovalsPage");

interface PageRow {
  page: LazyPage;
  /** What is shown while the page's code is loading. */
  skeleton: PageSkeleton;
  /** Whether the code is loaded as soon as the window is idle, because users often open the page first. */
  isEarly?: true;
}

const PAGES: Readonly<Record<RoutePattern, PageRow>> = {
  "/home": {
    page: named(() => import("../../today/home/home-page"), "DashboardHomePage"),
    skeleton: "today",
    isEarly: true,
  },
  "/home/tasks/:taskId?": {
    page: named(() => import("../../tasks/page/tasks-page"), "TasksPage"),
    skeleton: "tasks",
    isEarly: true,
  },
  "/home/insights": {
    page: named(() => import("../../today/insights/page"), "InsightsPage"),
    skeleton: "insights",
    isEarly: true,
  },
  "/home/inbox": {
    page: named(() => import("../../inbox/page/inbox-page"), "InboxPage"),
    skeleton: "inbox",
    isEarly: true,
  },
  "/home/notes": {
    page: named(() => import("../../notes/page/notes-page"), "NotesPage"),
    skeleton: "notes",
    isEarly: true,
  },
  "/home/teams": {
    page: named(() => import("../../teams/hub/teams-page"), "TeamsPage"),
    skeleton: "teams",
    isEarly: true,
  },
  "/home/teams/discover": {
    page: named(() => import("../../teams/hub/discover-page"), "DiscoverTeamsPage"),
    skeleton: "publicTeams",
    isEarly: true,
  },
  "/home/teams/:teamId": { page: lazyPage(() => import("../../teams/page/team-detail-page")), skeleton: "team" },
  "/home/teams/insights": { page: named(redirects, "TeamsInsightsPage"), skeleton: "plain" },
  "/home/teams/inbox": { page: named(redirects, "TeamsInboxPage"), skeleton: "plain" },
  "/home/habits": {
    page: named(() => import("../../personal/habits-page"), "HabitsPage"),
    skeleton: "habits",
    isEarly: true,
  },
  "/home/habits/:habitId": { page: named(detailRedirects, "HabitDetailRedirect"), skeleton: "habits" },
  "/home/goals": {
    page: named(() => import("../../personal/goals/page"), "GoalsPage"),
    skeleton: "goals",
    isEarly: true,
  },
  "/home/goals/:goalId": { page: named(detailRedirects, "GoalDetailRedirect"), skeleton: "goals" },
  "/home/routines": { page: named(redirects, "RoutinesPage"), skeleton: "habits", isEarly: true },
  "/home/routines/:routineId": { page: named(detailRedirects, "RoutineDetailRedirect"), skeleton: "habits" },
  "/home/templates": {
    page: named(() => import("../../personal/templates/library/page"), "TemplatesPage"),
    skeleton: "templates",
    isEarly: true,
  },
  "/home/settings": {
    page: named(() => import("../../settings/settings-page"), "SettingsPage"),
    skeleton: "settings",
    isEarly: true,
  },
  "/home/calendar": {
    page: named(() => import("../../calendar/page/calendar-page"), "CalendarPage"),
    skeleton: "calendar",
  },
  "/home/recurring-tasks": {
    page: named(() => import("../../personal/recurring/page"), "RecurringTasksPage"),
    skeleton: "recurringTasks",
  },
  "/home/recurring-tasks/:recurringTaskId": {
    page: named(detailRedirects, "RecurringTaskDetailRedirect"),
    skeleton: "recurringTasks",
  },
  "/home/projects": {
    page: named(() => import("../../projects/list/projects-page"), "ProjectsPage"),
    skeleton: "projects",
  },
  "/home/projects/:projectId": {
    page: named(() => import("../../projects/detail/detail-page"), "ProjectDetailPage"),
    skeleton: "project",
  },
  "/home/planning/morning": {
    page: named(() => import("../../today/planning/morning-page"), "MorningPlanningPage"),
    skeleton: "planning",
  },
  "/home/planning/evening": {
    page: named(() => import("../../today/planning/evening-page"), "EveningReviewPage"),
    skeleton: "planning",
  },
  "/home/planning/month": { page: named(redirects, "PlanningMonthRedirect"), skeleton: "planning" },
  "/home/archive": { page: lazyPage(() => import("../../archive/archive-page")), skeleton: "archive" },
  "/company/:rootTeamId": {
    page: named(() => import("../../company/home/company-home-page"), "CompanyHomePage"),
    skeleton: "company",
  },
  "/company/:rootTeamId/departments": {
    page: named(() => import("../../company/departments/departments-page"), "DepartmentsPage"),
    skeleton: { tier: "workspace", rows: 5 },
  },
  "/company/:rootTeamId/departments/:departmentId": {
    page: named(() => import("../../company/departments/detail-page"), "DepartmentDetailPage"),
    skeleton: "department",
  },
  "/company/:rootTeamId/dashboards": {
    page: named(() => import("../../company/home/dashboards-page"), "CompanyDashboardsPage"),
    skeleton: { tier: "workspace", rows: 4 },
  },
  "/company/:rootTeamId/reports": {
    page: named(() => import("../../company/reports/reports-page"), "CompanyReportsPage"),
    skeleton: "companyReports",
  },
  "/company/:rootTeamId/approvals": { page: approvals, skeleton: { tier: "full", rows: 4, tall: true } },
  "/company/:rootTeamId/approvals/new": {
    page: named(() => import("../../company/approvals/create-page"), "CompanyApprovalCreatePage"),
    skeleton: { tier: "focused", rows: 3 },
  },
  "/company/:rootTeamId/approvals/:requestId": { page: approvals, skeleton: { tier: "full", rows: 3, tall: true } },
  "/company/:rootTeamId/automations": {
    page: named(() => import("../../automations/pages/list-page"), "CompanyAutomationsPage"),
    skeleton: { tier: "workspace", rows: 4 },
  },
  "/company/:rootTeamId/automations/new": {
    page: named(() => import("../../automations/pages/create-page"), "CompanyAutomationCreatePage"),
    skeleton: { tier: "workspace", rows: 3 },
  },
  "/company/:rootTeamId/automations/:ruleId": {
    page: named(() => import("../../automations/pages/detail-page"), "CompanyAutomationDetailPage"),
    skeleton: { tier: "full", rows: 3, tall: true },
  },
  "/company/:rootTeamId/templates": {
    page: named(() => import("../../company/templates/company-templates-page"), "CompanyTemplatesPage"),
    skeleton: { tier: "workspace", rows: 4 },
  },
  "/company/:rootTeamId/admin/:tab?": {
    page: named(() => import("../../company/admin/admin-page"), "CompanyAdminPage"),
    skeleton: { tier: "full", rows: 4 },
  },
};

export const pageAt = (pattern: RoutePattern): LazyPage => PAGES[pattern].page;

export const skeletonAt = (pattern: RoutePattern): PageSkeleton => PAGES[pattern].skeleton;

export const EARLY_PAGES: readonly LazyPage[] = Object.values(PAGES)
  .filter(({ isEarly }) => isEarly)
  .map(({ page }) => page);

export function findPage(pathname: string): LazyPage | undefined {
  const pattern = findRoutePattern(pathname);
  return pattern && pageAt(pattern);
}

/** The page in the current address, or the one that the start will open. */
export function findLaunchPage(userId = getScopedStorageUserId()): LazyPage | undefined {
  const pageOf = (route: string) => findPage(route.replace(/\?.*/, ""));
  return pageOf(resolveRendererRoutePath()) ?? pageOf(resolveAppLaunchPath(undefined, readLastOpenedRoute(userId)));
}
