import { analyticsApi } from "@shared/api/analytics";
import { approvalsApi } from "@shared/api/approvals";
import { asanaApi } from "@shared/api/asana";
import { automationsApi } from "@shared/api/automations";
import { cloudConnectionsApi } from "@shared/api/cloud-connections";
import { discordApi } from "@shared/api/discord";
import { figmaApi } from "@shared/api/figma";
import { githubIntegrationApi } from "@shared/api/github-integration";
import { goalsApi } from "@shared/api/goals";
import { habitsApi } from "@shared/api/habits";
import { integrationsApi } from "@shared/api/integrations";
import { notesApi } from "@shared/api/notes";
import { notificationsApi } from "@shared/api/notifications";
import { notionApi } from "@shared/api/notion";
import { oauthProviderApi } from "@shared/api/oauth-provider";
import type { Domain, Operation } from "@shared/api/operation";
import { orgApi } from "@shared/api/org";
import { planningPrefsApi } from "@shared/api/planning-prefs";
import { projectsApi } from "@shared/api/projects";
import { recurringTasksApi } from "@shared/api/recurring-tasks";
import { routinesApi } from "@shared/api/routines";
import { savedFiltersApi } from "@shared/api/saved-filters";
import { searchApi } from "@shared/api/search";
import { slackApi } from "@shared/api/slack";
import { supportApi } from "@shared/api/support";
import { tasksApi } from "@shared/api/tasks";
import { teamFilesApi } from "@shared/api/team-files";
import { teamNotesApi } from "@shared/api/team-notes";
import { teamsApi } from "@shared/api/teams";
import { templatesApi } from "@shared/api/templates";
import { trelloApi } from "@shared/api/trello";
import { trustSafetyApi } from "@shared/api/trust-safety";
import { zapierApi } from "@shared/api/zapier";
import { callOperation } from "../api/client";
import type { ApiClientConfig } from "../api/request";
import { handleAuthIpc, ipcHandle } from "./handle";
import { dedupeInflight, forgetInflight } from "./shared-reads";

/** Every domain whose requests go to the service as they are. */
const DOMAINS: readonly Domain[] = [
  tasksApi,
  teamsApi,
  notificationsApi,
  habitsApi,
  goalsApi,
  routinesApi,
  recurringTasksApi,
  projectsApi,
  templatesApi,
  analyticsApi,
  notesApi,
  searchApi,
  savedFiltersApi,
  planningPrefsApi,
  trustSafetyApi,
  supportApi,
  teamNotesApi,
  teamFilesApi,
  integrationsApi,
  cloudConnectionsApi,
  githubIntegrationApi,
  discordApi,
  slackApi,
  figmaApi,
  notionApi,
  trelloApi,
  asanaApi,
  oauthProviderApi,
  zapierApi,
  orgApi,
  approvalsApi,
  automationsApi,
];

const keyOf = (channel: string, args: readonly unknown[]) =>
  [channel, ...args.map((arg) => (typeof arg === "string" ? arg : JSON.stringify(arg ?? {})))].join(":");

async function run(domain: string, name: string, operation: Operation, config: ApiClientConfig, args: unknown[]) {
  const send = () => callOperation(config, operation, args);
  if (operation.shared) {
    return dedupeInflight(keyOf(`${domain}:${name}`, args), send);
  }
  if (operation.route.startsWith("GET ")) {
    return send();
  }
  return send().finally(() => forgetInflight(`${domain}:`));
}

export function registerDomains(config: ApiClientConfig): void {
  for (const { name: domain, operations } of DOMAINS) {
    for (const [name, operation] of Object.entries(operations)) {
      ipcHandle(`${domain}:${name}`, (...args) => handleAuthIpc(() => run(domain, name, operation, config, args)));
    }
  }
}
