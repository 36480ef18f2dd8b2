import { Navigate, useLocation } from "react-router";
import { inboxHref, insightsHref } from "../../app/routes/scope";
import { LEGACY_PLANNING_MONTH_REDIRECT } from "../../core/calendar/address";
import { buildRoutinesLibraryRedirect } from "../../core/personal/links";

export const TeamsInboxPage = () => <Navigate to={inboxHref("teams")} replace />;
export const TeamsInsightsPage = () => <Navigate to={insightsHref("teams")} replace />;
export const PlanningMonthRedirect = () => <Navigate to={LEGACY_PLANNING_MONTH_REDIRECT} replace />;
export const RoutinesPage = () => <Navigate to={buildRoutinesLibraryRedirect(useLocation().search)} replace />;
