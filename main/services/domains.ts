import type { Domain, Operation } from "@shared/api/operation";
import { REQUEST_NAMES } from "@shared/ipc/request-names";
import type { ServiceRequests } from "@shared/ipc/requests";
import { callOperation, readOperation } from "../api/client";
import type { ApiClientConfig } from "../api/request";
import { handleAuthIpc, ipcHandle } from "./handle";
import { holdQuitFor } from "./running-writes";
import { dedupeInflight, forgetInflight } from "./shared-reads";

/**
 * All domains whose requests go to the service. Each table is loaded with its first request, because building the
 * schemas takes time.
 */
const DOMAINS: { readonly [Name in keyof ServiceRequests]: () => Promise<Domain> } = {
  tasks: async () => (await import("@shared/api/tasks")).tasksApi,
  teams: async () => (await import("@shared/api/teams")).teamsApi,
  notifications: async () => (await import("@shared/api/notifications")).notificationsApi,
  habits: async () => (await import("@shared/api/habits")).habitsApi,
  goals: async () => (await import("@shared/api/goals")).goalsApi,
  routines: async () => (await import("@shared/api/routines")).routinesApi,
  recurringTasks: async () => (await import("@shared/api/recurring-tasks")).recurringTasksApi,
  projects: async () => (await import("@shared/api/projects")).projectsApi,
  templates: async () => (await import("@shared/api/templates")).templatesApi,
  analytics: async () => (await import("@shared/api/analytics")).analyticsApi,
  notes: async () => (await import("@shared/api/notes")).notesApi,
  search: async () => (await import("@shared/api/search")).searchApi,
  savedFilters: async () => (await import("@shared/api/saved-filters")).savedFiltersApi,
  planningPrefs: async () => (await import("@shared/api/planning-prefs")).planningPrefsApi,
  trustSafety: async () => (await import("@shared/api/trust-safety")).trustSafetyApi,
  support: async () => (await import("@shared/api/support")).supportApi,
  teamNotes: async () => (await import("@shared/api/team-notes")).teamNotesApi,
  teamFiles: async () => (await import("@shared/api/team-files")).teamFilesApi,
  integrations: async () => (await import("@shared/api/integrations")).integrationsApi,
  cloudConnections: async () => (await import("@shared/api/cloud-connections")).cloudConnectionsApi,
  githubIntegration: async () => (await import("@shared/api/github-integration")).githubIntegrationApi,
  discord: async () => (await import("@shared/api/discord")).discordApi,
  slack: async () => (await import("@shared/api/slack")).slackApi,
  figma: async () => (await import("@shared/api/figma")).figmaApi,
  notion: async () => (await import("@shared/api/notion")).notionApi,
  trello: async () => (await import("@shared/api/trello")).trelloApi,
  asana: async () => (await import("@shared/api/asana")).asanaApi,
  oauthProvider: async () => (await import("@shared/api/oauth-provider")).oauthProviderApi,
  zapier: async () => (await import("@shared/api/zapier")).zapierApi,
  org: async () => (await import("@shared/api/org")).orgApi,
  approvals: async () => (await import("@shared/api/approvals")).approvalsApi,
  automations: async () => (await import("@shared/api/automations")).automationsApi,
};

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
  return holdQuitFor(send().finally(() => forgetInflight(`${domain}:`)));
}

async function answer(domain: keyof ServiceRequests, name: string, config: ApiClientConfig, args: unknown[]) {
  const { operations } = await holdQuitFor(DOMAINS[domain]());
  return run(domain, name, readOperation(operations, name), config, args);
}

const isDomain = (name: string): name is keyof ServiceRequests => Object.hasOwn(DOMAINS, name);

export function registerDomains(config: ApiClientConfig): void {
  for (const domain of Object.keys(DOMAINS).filter(isDomain)) {
    for (const [name, answerer] of Object.entries(REQUEST_NAMES[domain])) {
      if (answerer === "service") {
        ipcHandle(`${domain}:${name}`, (...args) => handleAuthIpc(() => answer(domain, name, config, args)));
      }
    }
  }
}
