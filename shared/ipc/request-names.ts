import { analyticsNames } from "./names/analytics";
import { appNames } from "./names/app";
import { approvalsNames } from "./names/approvals";
import { asanaNames } from "./names/asana";
import { attachmentsNames } from "./names/attachments";
import { authNames } from "./names/auth";
import { automationsNames } from "./names/automations";
import { cloudConnectionsNames } from "./names/cloud-connections";
import { diagnosticsNames } from "./names/diagnostics";
import { discordNames } from "./names/discord";
import { figmaNames } from "./names/figma";
import { githubIntegrationNames } from "./names/github-integration";
import { goalsNames } from "./names/goals";
import { habitsNames } from "./names/habits";
import { integrationsNames } from "./names/integrations";
import { notesNames } from "./names/notes";
import { notificationsNames } from "./names/notifications";
import { notionNames } from "./names/notion";
import { oauthProviderNames } from "./names/oauth-provider";
import { orgNames } from "./names/org";
import { planningPrefsNames } from "./names/planning-prefs";
import { projectsNames } from "./names/projects";
import { recurringTasksNames } from "./names/recurring-tasks";
import { reportsNames } from "./names/reports";
import { routinesNames } from "./names/routines";
import { savedFiltersNames } from "./names/saved-filters";
import { screenCaptureNames } from "./names/screen-capture";
import { searchNames } from "./names/search";
import { slackNames } from "./names/slack";
import { supportNames } from "./names/support";
import { syncNames } from "./names/sync";
import { tasksNames } from "./names/tasks";
import { teamFilesNames } from "./names/team-files";
import { teamNotesNames } from "./names/team-notes";
import { teamsNames } from "./names/teams";
import { templatesNames } from "./names/templates";
import { trelloNames } from "./names/trello";
import { trustSafetyNames } from "./names/trust-safety";
import { updaterNames } from "./names/updater";
import { windowNames } from "./names/window";
import { zapierNames } from "./names/zapier";
import type { NamesOf, RequestGroup } from "./requests";

/**
 * Contains only names, so that the bridge can start without loading the schemas. Missing and unknown names are compile
 * errors.
 */
export const REQUEST_NAMES: { readonly [Group in RequestGroup]: NamesOf<Group> } = {
  app: appNames,
  diagnostics: diagnosticsNames,
  auth: authNames,
  tasks: tasksNames,
  teams: teamsNames,
  notifications: notificationsNames,
  habits: habitsNames,
  goals: goalsNames,
  routines: routinesNames,
  recurringTasks: recurringTasksNames,
  projects: projectsNames,
  templates: templatesNames,
  analytics: analyticsNames,
  notes: notesNames,
  search: searchNames,
  savedFilters: savedFiltersNames,
  planningPrefs: planningPrefsNames,
  trustSafety: trustSafetyNames,
  support: supportNames,
  teamNotes: teamNotesNames,
  teamFiles: teamFilesNames,
  integrations: integrationsNames,
  cloudConnections: cloudConnectionsNames,
  githubIntegration: githubIntegrationNames,
  discord: discordNames,
  slack: slackNames,
  figma: figmaNames,
  notion: notionNames,
  trello: trelloNames,
  asana: asanaNames,
  oauthProvider: oauthProviderNames,
  zapier: zapierNames,
  org: orgNames,
  approvals: approvalsNames,
  automations: automationsNames,
  reports: reportsNames,
  sync: syncNames,
  screenCapture: screenCaptureNames,
  updater: updaterNames,
  window: windowNames,
  attachments: attachmentsNames,
};
