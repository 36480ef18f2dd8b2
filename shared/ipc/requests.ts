import type { ServiceRequests } from "../api/domains";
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
