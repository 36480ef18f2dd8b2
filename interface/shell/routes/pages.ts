import type { ComponentType } from "react";
import { resolveAppLaunchPath, resolveRendererRoutePath } from "../../app/launch-path";
import { findRoutePattern, type RoutePattern } from "../../app/routes/table";
import { type LazyPage, lazyPage } from "../../base/lazy-page";

/** For pages that aren't the default export of their module. */
const named = <Name extends string>(load: () => Promise<Record<NoInfer<Name>, ComponentType>>, name: Name) =>
  lazyPage(async () => ({ default: (await load())[name] }));

const redirects = () => import("./redirects");
const detailRedirects = () => import("../../core/personal/links");

const PAGES: Readonly<Record<RoutePattern, LazyPage>> = {
  "/home": named(() => import("../../today/home/home-page"), "DashboardHomePage"),
  "/home/insights": named(() => import("../../today/insights/page"), "InsightsPage"),
  "/home/tasks/:taskId?": named(() => import("../../tasks/page/tasks-page"), "TasksPage"),
  "/home/inbox": named(() => import("../../inbox/page/inbox-page"), "InboxPage"),
  "/home/teams": named(() => import("../../teams/hub/teams-page"), "TeamsPage"),
  "/home/teams/discover": named(() => import("../../teams/hub/discover-page"), "DiscoverTeamsPage"),
  "/home/calendar": named(() => import("../../calendar/page/calendar-page"), "CalendarPage"),
  "/home/teams/insights": named(redirects, "TeamsInsightsPage"),
  "/home/teams/inbox": named(redirects, "TeamsInboxPage"),
  "/home/teams/:teamId": lazyPage(() => import("../../teams/page/team-detail-page")),
  "/home/habits": named(() => import("../../personal/habits-page"), "HabitsPage"),
  "/home/goals": named(() => import("../../personal/goals/page"), "GoalsPage"),
  "/home/habits/:habitId": named(detailRedirects, "HabitDetailRedirect"),
  "/home/goals/:goalId": named(detailRedirects, "GoalDetailRedirect"),
  "/home/routines": named(redirects, "RoutinesPage"),
  "/home/routines/:routineId": named(detailRedirects, "RoutineDetailRedirect"),
  "/home/recurring-tasks": named(() => import("../../personal/recurring/page"), "RecurringTasksPage"),
  "/home/templates": named(() => import("../../personal/templates/library/page"), "TemplatesPage"),
  "/home/recurring-tasks/:recurringTaskId": named(detailRedirects, "RecurringTaskDetailRedirect"),
  "/home/planning/morning": named(() => import("../../today/planning/morning-page"), "MorningPlanningPage"),
  "/home/planning/evening": named(() => import("../../today/planning/evening-page"), "EveningReviewPage"),
  "/home/planning/month": named(redirects, "PlanningMonthRedirect"),
  "/home/settings": named(() => import("../../settings/settings-page"), "SettingsPage"),
  "/home/projects": named(() => import("../../projects/list/projects-page"), "ProjectsPage"),
  "/home/projects/:projectId": named(() => import("../../projects/detail/detail-page"), "ProjectDetailPage"),
  "/home/notes": named(() => import("../../notes/page/notes-page"), "NotesPage"),
  "/company/:rootTeamId": named(() => import("../../company/home/company-home-page"), "CompanyHomePage"),
  "/company/:rootTeamId/dashboards": named(() => import("../../company/home/dashboards-page"), "CompanyDashboardsPage"),
  "/company/:rootTeamId/departments": named(
    () => import("../../company/departments/departments-page"),
    "DepartmentsPage",
  ),
  "/company/:rootTeamId/departments/:departmentId": named(
    () => import("../../company/departments/detail-page"),
    "DepartmentDetailPage",
  ),
  "/company/:rootTeamId/approvals/:requestId?": named(
    () => import("../../company/approvals/approvals-page"),
    "CompanyApprovalsPage",
  ),
  "/company/:rootTeamId/approvals/new": named(
    () => import("../../company/approvals/create-page"),
    "CompanyApprovalCreatePage",
  ),
  "/company/:rootTeamId/reports": named(() => import("../../company/reports/reports-page"), "CompanyReportsPage"),
  "/company/:rootTeamId/admin/:tab?": named(() => import("../../company/admin/admin-page"), "CompanyAdminPage"),
  "/company/:rootTeamId/templates": named(
    () => import("../../company/templates/company-templates-page"),
    "CompanyTemplatesPage",
  ),
  "/company/:rootTeamId/automations": named(
    () => import("../../automations/pages/list-page"),
    "CompanyAutomationsPage",
  ),
  "/company/:rootTeamId/automations/new": named(
    () => import("../../automations/pages/create-page"),
    "CompanyAutomationCreatePage",
  ),
  "/company/:rootTeamId/automations/:ruleId": named(
    () => import("../../automations/pages/detail-page"),
    "CompanyAutomationDetailPage",
  ),
  "/home/archive": lazyPage(() => import("../../archive/archive-page")),
};

export const pageAt = (pattern: RoutePattern): LazyPage => PAGES[pattern];

export function findPage(pathname: string): LazyPage | undefined {
  const pattern = findRoutePattern(pathname);
  return pattern && pageAt(pattern);
}

/** The page in the current address, or the one that the start will open. */
export function findLaunchPage(): LazyPage | undefined {
  const pageOf = (route: string) => findPage(route.replace(/\?.*/, ""));
  return pageOf(resolveRendererRoutePath()) ?? pageOf(resolveAppLaunchPath());
}
