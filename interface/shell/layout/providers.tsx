import { Outlet } from "react-router";
import { type Provider, withProviders } from "../../base/provided";
import { CallSessionProvider } from "../../calls/session/provider";
import { CompanyProvider } from "../../company/company-provider";
import { NotificationProvider } from "../../core/inbox/notification-provider";
import { PlanningPrefsProvider } from "../../core/planning/provider";
import { TeamsProvider } from "../../core/teams/teams-provider";
import { LifeContextProvider } from "../../data/life-context";
import { SyncProvider } from "../../data/sync-provider";
import { ProductTourProvider } from "../../inbox/first-run/tour-provider";
import { SetupWizardProvider } from "../../inbox/first-run/wizard-provider";
import { CommandPaletteProvider } from "../../inbox/palette/provider";
import { DashboardKeyboardShortcutsShell } from "../../inbox/shortcuts/shell";
import { TasksProvider } from "../../tasks/store/provider";
import { DashboardPersonalProviders } from "../../today/home/board/provider";
import { AccountWarningProvider } from "../hosts/account-warning/provider";
import { TrustSafetyProvider } from "../hosts/trust-safety/provider";
import { DashboardShell } from "./dashboard-shell";

/**
 * The outermost provider comes first, and each can use those before it. They stay mounted when the account changes. So
 * providers with an account's data have to reset themselves on `subscribeAccountSessionReset`.
 */
const DASHBOARD_PROVIDERS: readonly Provider[] = [
  // Needed for every request
  LifeContextProvider,
  SyncProvider,
  PlanningPrefsProvider,

  // People and workspaces
  TrustSafetyProvider,
  TeamsProvider,
  CompanyProvider,

  // The first start. The task store reports actions to the tour
  ProductTourProvider,
  SetupWizardProvider,

  // Their work
  TasksProvider,
  DashboardPersonalProviders,

  // The call continues on every page
  CallSessionProvider,
];

/** Inside the providers above, around the window's content. */
const LAYOUT_PROVIDERS: readonly Provider[] = [
  NotificationProvider,
  AccountWarningProvider,
  CommandPaletteProvider,
  DashboardKeyboardShortcutsShell,
];

export const DashboardProviders = () => withProviders(DASHBOARD_PROVIDERS, <Outlet />);

export const DashboardLayout = () => withProviders(LAYOUT_PROVIDERS, <DashboardShell />);
