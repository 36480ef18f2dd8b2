import type { ServiceRequests } from "@shared/api/domains";
import { analyticsRoutes } from "./domains/analytics";
import { approvalRoutes } from "./domains/approvals";
import { asanaRoutes } from "./domains/asana";
import { authRoutes } from "./domains/auth";
import { automationRoutes } from "./domains/automations";
import { discordRoutes, slackRoutes } from "./domains/chat-destinations";
import { cloudConnectionRoutes } from "./domains/cloud-connections";
import { figmaRoutes } from "./domains/figma";
import { fileRoutes } from "./domains/files";
import { githubRoutes } from "./domains/github-integration";
import { goalRoutes } from "./domains/goals";
import { habitRoutes } from "./domains/habits";
import { impersonationRoutes } from "./domains/impersonation";
import { integrationRoutes } from "./domains/integrations";
import { noteRoutes } from "./domains/notes";
import { notificationRoutes } from "./domains/notifications";
import { notionRoutes } from "./domains/notion";
import { oauthRoutes } from "./domains/oauth";
import { orgRoutes } from "./domains/org";
import { oauthProviderRoutes, zapierRoutes } from "./domains/outside-apps";
import { passkeyRoutes } from "./domains/passkeys";
import { planningPrefRoutes } from "./domains/planning-prefs";
import { projectRoutes } from "./domains/projects";
import { recurringTaskRoutes } from "./domains/recurring-tasks";
import { routineRoutes } from "./domains/routines";
import { savedFilterRoutes } from "./domains/saved-filters";
import { searchRoutes } from "./domains/search";
import { secondFactorRoutes } from "./domains/second-factor";
import { supportRoutes } from "./domains/support";
import { taskRoutes } from "./domains/tasks";
import { teamFileRoutes } from "./domains/team-files";
import { teamNoteRoutes } from "./domains/team-notes";
import { teamRoutes } from "./domains/teams";
import { templateRoutes } from "./domains/templates";
import { trelloRoutes } from "./domains/trello";
import { trustSafetyRoutes } from "./domains/trust-safety";
import { updateRoutes } from "./domains/updates";
import type { Route } from "./routes";

/** Each of the client's tables of operations needs routes, or this doesn't compile. */
const ROUTES_BY_TABLE: { readonly [Name in keyof ServiceRequests]: readonly Route[] } = {
  tasks: taskRoutes,
  teams: teamRoutes,
  notifications: notificationRoutes,
  habits: habitRoutes,
  goals: goalRoutes,
  routines: routineRoutes,
  recurringTasks: recurringTaskRoutes,
  projects: projectRoutes,
  templates: templateRoutes,
  analytics: analyticsRoutes,
  notes: noteRoutes,
  search: searchRoutes,
  savedFilters: savedFilterRoutes,
  planningPrefs: planningPrefRoutes,
  trustSafety: trustSafetyRoutes,
  support: supportRoutes,
  teamNotes: teamNoteRoutes,
  teamFiles: teamFileRoutes,
  integrations: integrationRoutes,
  cloudConnections: cloudConnectionRoutes,
  githubIntegration: githubRoutes,
  discord: discordRoutes,
  slack: slackRoutes,
  figma: figmaRoutes,
  notion: notionRoutes,
  trello: trelloRoutes,
  asana: asanaRoutes,
  oauthProvider: oauthProviderRoutes,
  zapier: zapierRoutes,
  org: orgRoutes,
  approvals: approvalRoutes,
  automations: automationRoutes,
};

/** All routes of the API. Each domain has a file in `domains/`, and the demonstration's data is in `seeds/`. */
export const ROUTES: readonly Route[] = [
  ...authRoutes,
  ...secondFactorRoutes,
  ...passkeyRoutes,
  ...oauthRoutes,
  ...impersonationRoutes,
  ...Object.values(ROUTES_BY_TABLE).flat(),
  ...fileRoutes,
  ...updateRoutes,
];
