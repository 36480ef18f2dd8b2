import type { z } from "zod";
import type { CalendarConnection, CalendarProvider, calendarConnectRequestSchema } from "../integrations/calendars";
import type { SlackConnection } from "../integrations/chat-destinations";
import type { CloudConnection, cloudConnectRequestSchema } from "../integrations/cloud-drives";
import type { FigmaConnection, FigmaTeamConnection } from "../integrations/figma";
import type { GithubConnectionStatus } from "../integrations/github";
import type {
  AsanaConnection,
  asanaStatusResponseSchema,
  asanaTeamConnectionSchema,
  asanaTeamConnectionStatusResponseSchema,
} from "../integrations/work-tools/asana";
import type {
  NotionConnection,
  notionStatusResponseSchema,
  notionTeamConnectionSchema,
  notionTeamConnectionStatusResponseSchema,
} from "../integrations/work-tools/notion";
import type {
  TrelloConnection,
  trelloStatusResponseSchema,
  trelloTeamConnectionSchema,
  trelloTeamConnectionStatusResponseSchema,
} from "../integrations/work-tools/trello";
import type { DriveLinkKind } from "../productivity/task-links";

type OptionsOf<Schema extends z.ZodType> = Omit<z.input<Schema>, "redirectUri">;

/** Returned even if no connection was in progress. */
interface Cancelled {
  cancelled: true;
}

/** Without a team id, the requests are about the user's own account. */
interface WorkToolRequests<Status, Connection> {
  getStatus(teamId?: string | null): Status;
  connect(teamId?: string | null): Connection;
  cancelConnect(): Cancelled;
}

/** Requests that connect an account of another tool. The user signs in on the provider's page in the browser. */
export interface ConnectRequests {
  integrations: {
    connectCalendar(
      provider: CalendarProvider,
      options?: OptionsOf<typeof calendarConnectRequestSchema>,
    ): CalendarConnection;
    cancelCalendarConnect(provider: CalendarProvider): Cancelled;
  };
  cloudConnections: {
    connect(
      teamId: string,
      provider: DriveLinkKind,
      options?: OptionsOf<typeof cloudConnectRequestSchema>,
    ): CloudConnection;
    cancelConnect(provider: DriveLinkKind): Cancelled;
  };
  githubIntegration: {
    connect(teamId: string): GithubConnectionStatus;
    cancelConnect(): Cancelled;
  };
  slack: {
    connect(teamId: string): SlackConnection;
    cancelConnect(): Cancelled;
  };
  figma: {
    connect(): FigmaConnection;
    teamConnect(teamId: string): FigmaTeamConnection;
    cancelConnect(): Cancelled;
  };
  notion: WorkToolRequests<
    z.infer<typeof notionStatusResponseSchema | typeof notionTeamConnectionStatusResponseSchema>,
    NotionConnection | z.infer<typeof notionTeamConnectionSchema>
  >;
  trello: WorkToolRequests<
    z.infer<typeof trelloStatusResponseSchema | typeof trelloTeamConnectionStatusResponseSchema>,
    TrelloConnection | z.infer<typeof trelloTeamConnectionSchema>
  >;
  asana: WorkToolRequests<
    z.infer<typeof asanaStatusResponseSchema | typeof asanaTeamConnectionStatusResponseSchema>,
    AsanaConnection | z.infer<typeof asanaTeamConnectionSchema>
  >;
}
