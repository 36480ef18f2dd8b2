import type { analyticsApi } from "../api/analytics";
import type { approvalsApi } from "../api/approvals";
import type { asanaApi } from "../api/asana";
import type { automationsApi } from "../api/automations";
import type { cloudConnectionsApi } from "../api/cloud-connections";
import type { discordApi } from "../api/discord";
import type { figmaApi } from "../api/figma";
import type { githubIntegrationApi } from "../api/github-integration";
import type { goalsApi } from "../api/goals";
import type { habitsApi } from "../api/habits";
import type { integrationsApi } from "../api/integrations";
import type { notesApi } from "../api/notes";
import type { notificationsApi } from "../api/notifications";
import type { notionApi } from "../api/notion";
import type { oauthProviderApi } from "../api/oauth-provider";
import type { BridgeClient } from "../api/operation";
import type { orgApi } from "../api/org";
import type { planningPrefsApi } from "../api/planning-prefs";
import type { projectsApi } from "../api/projects";
import type { recurringTasksApi } from "../api/recurring-tasks";
import type { routinesApi } from "../api/routines";
import type { savedFiltersApi } from "../api/saved-filters";
import type { searchApi } from "../api/search";
import type { slackApi } from "../api/slack";
import type { supportApi } from "../api/support";
import type { tasksApi } from "../api/tasks";
import type { teamFilesApi } from "../api/team-files";
import type { teamNotesApi } from "../api/team-notes";
import type { teamsApi } from "../api/teams";
import type { templatesApi } from "../api/templates";
import type { trelloApi } from "../api/trello";
import type { trustSafetyApi } from "../api/trust-safety";
import type { zapierApi } from "../api/zapier";
import type { AuthRequests } from "./auth-requests";
import type { BrowserSignInRequests } from "./browser-sign-in-requests";
import type { ConnectRequests } from "./connect-requests";
import type {
  AppRequests,
  DiagnosticsRequests,
  ScreenCaptureRequests,
  SyncRequests,
  UpdaterRequests,
  WindowRequests,
} from "./host";
import type { JoinTeamRequests } from "./team-requests";
import type {
  AttachmentRequests,
  MessageTransferRequests,
  NoteTransferRequests,
  PersonalDataRequests,
  ReportRequests,
  TaskTransferRequests,
  TeamFileTransferRequests,
  TicketTransferRequests,
} from "./transfer-requests";

/** Requests that the main process handles itself. */
export interface OwnRequests extends ConnectRequests {
  app: AppRequests;
  window: WindowRequests;
  auth: AuthRequests & BrowserSignInRequests & PersonalDataRequests;
  diagnostics: DiagnosticsRequests;
  attachments: AttachmentRequests;
  reports: ReportRequests;
  tasks: TaskTransferRequests;
  notes: NoteTransferRequests;
  teams: MessageTransferRequests & JoinTeamRequests;
  teamFiles: TeamFileTransferRequests;
  support: TicketTransferRequests;
  sync: SyncRequests;
  screenCapture: ScreenCaptureRequests;
  updater: UpdaterRequests;
}

/** Requests that the main process forwards to the service without changes. */
export interface ServiceRequests {
  tasks: BridgeClient<typeof tasksApi>;
  teams: BridgeClient<typeof teamsApi>;
  notifications: BridgeClient<typeof notificationsApi>;
  habits: BridgeClient<typeof habitsApi>;
  goals: BridgeClient<typeof goalsApi>;
  routines: BridgeClient<typeof routinesApi>;
  recurringTasks: BridgeClient<typeof recurringTasksApi>;
  projects: BridgeClient<typeof projectsApi>;
  templates: BridgeClient<typeof templatesApi>;
  analytics: BridgeClient<typeof analyticsApi>;
  notes: BridgeClient<typeof notesApi>;
  search: BridgeClient<typeof searchApi>;
  savedFilters: BridgeClient<typeof savedFiltersApi>;
  planningPrefs: BridgeClient<typeof planningPrefsApi>;
  trustSafety: BridgeClient<typeof trustSafetyApi>;
  support: BridgeClient<typeof supportApi>;
  teamNotes: BridgeClient<typeof teamNotesApi>;
  teamFiles: BridgeClient<typeof teamFilesApi>;
  integrations: BridgeClient<typeof integrationsApi>;
  cloudConnections: BridgeClient<typeof cloudConnectionsApi>;
  githubIntegration: BridgeClient<typeof githubIntegrationApi>;
  discord: BridgeClient<typeof discordApi>;
  slack: BridgeClient<typeof slackApi>;
  figma: BridgeClient<typeof figmaApi>;
  notion: BridgeClient<typeof notionApi>;
  trello: BridgeClient<typeof trelloApi>;
  asana: BridgeClient<typeof asanaApi>;
  oauthProvider: BridgeClient<typeof oauthProviderApi>;
  zapier: BridgeClient<typeof zapierApi>;
  org: BridgeClient<typeof orgApi>;
  approvals: BridgeClient<typeof approvalsApi>;
  automations: BridgeClient<typeof automationsApi>;
}

export type RequestGroup = keyof OwnRequests | keyof ServiceRequests;

type Of<Groups, Group> = Group extends keyof Groups ? Groups[Group] : unknown;

/** All requests of the bridge by group. The channel "tasks:create" belongs to `create` in the group `tasks`. */
export type Requests = { [Group in RequestGroup]: Of<OwnRequests, Group> & Of<ServiceRequests, Group> };

export type RequestChannel = { [Group in RequestGroup]: `${Group}:${keyof Requests[Group] & string}` }[RequestGroup];

/** For each request of a group, whether it is forwarded to the service or handled by the main process. */
export type NamesOf<Group extends RequestGroup> = {
  readonly [Name in keyof Requests[Group]]: Name extends keyof Of<ServiceRequests, Group> ? "service" : "main";
};

/** The requests as the caller sees them, with promises. */
export type Remote<Group> = {
  readonly [Name in keyof Group]: Group[Name] extends (...args: infer Args) => infer Answer
    ? (...args: Args) => Promise<Awaited<Answer>>
    : never;
};
