import type { BridgeClient, Domain } from "./operation";

/**
 * All tables whose operations the main process forwards to the service without changes. Each is loaded with its first
 * request, because building the schemas takes time.
 */
export const DOMAINS = {
  tasks: async () => (await import("./tasks")).tasksApi,
  teams: async () => (await import("./teams")).teamsApi,
  notifications: async () => (await import("./notifications")).notificationsApi,
  habits: async () => (await import("./habits")).habitsApi,
  goals: async () => (await import("./goals")).goalsApi,
  routines: async () => (await import("./routines")).routinesApi,
  recurringTasks: async () => (await import("./recurring-tasks")).recurringTasksApi,
  projects: async () => (await import("./projects")).projectsApi,
  templates: async () => (await import("./templates")).templatesApi,
  analytics: async () => (await import("./analytics")).analyticsApi,
  notes: async () => (await import("./notes")).notesApi,
  search: async () => (await import("./search")).searchApi,
  savedFilters: async () => (await import("./saved-filters")).savedFiltersApi,
  planningPrefs: async () => (await import("./planning-prefs")).planningPrefsApi,
  trustSafety: async () => (await import("./trust-safety")).trustSafetyApi,
  support: async () => (await import("./support")).supportApi,
  teamNotes: async () => (await import("./team-notes")).teamNotesApi,
  teamFiles: async () => (await import("./team-files")).teamFilesApi,
  integrations: async () => (await import("./integrations")).integrationsApi,
  cloudConnections: async () => (await import("./cloud-connections")).cloudConnectionsApi,
  githubIntegration: async () => (await import("./github-integration")).githubIntegrationApi,
  discord: async () => (await import("./discord")).discordApi,
  slack: async () => (await import("./slack")).slackApi,
  figma: async () => (await import("./figma")).figmaApi,
  notion: async () => (await import("./notion")).notionApi,
  trello: async () => (await import("./trello")).trelloApi,
  asana: async () => (await import("./asana")).asanaApi,
  oauthProvider: async () => (await import("./oauth-provider")).oauthProviderApi,
  zapier: async () => (await import("./zapier")).zapierApi,
  org: async () => (await import("./org")).orgApi,
  approvals: async () => (await import("./approvals")).approvalsApi,
  automations: async () => (await import("./automations")).automationsApi,
} satisfies Record<string, () => Promise<Domain>>;

export type ServiceRequests = {
  readonly [Name in keyof typeof DOMAINS]: BridgeClient<Awaited<ReturnType<(typeof DOMAINS)[Name]>>>;
};
