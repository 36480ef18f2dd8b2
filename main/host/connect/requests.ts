import type { Domain } from "@shared/api/operation";
import { calendarConnectRequestSchema, calendarProviderSchema } from "@shared/integrations/calendars";
import { cloudConnectRequestSchema } from "@shared/integrations/cloud-drives";
import { driveLinkKindSchema } from "@shared/productivity/task-links";
import { z } from "zod";
import { createLazyApiClient } from "../../api/client";
import type { ApiClientConfig } from "../../api/request";
import { handleAuthIpc, handleRequests } from "../../services/handle";
import type { ConnectFlow, Handshake } from "./connect-flow";
import { CALENDAR_PROVIDER_FLOWS, CLOUD_PROVIDER_FLOWS, TOOL_FLOWS } from "./providers";

/** The two requests of a team's connection, which take the team's id first. */
interface TeamHandshake<Params, Connection> {
  connect(teamId: string, request: { redirectUri: string }): ReturnType<Handshake<Params, Connection>["connect"]>;
  complete(teamId: string, request: Params & { redirectUri: string }): Promise<Connection>;
}

const inTeam = <Params, Connection>(
  service: TeamHandshake<Params, Connection>,
  teamId: unknown,
): Handshake<Params, Connection> => {
  const team = z.string().parse(teamId);
  return {
    connect: (request) => service.connect(team, request),
    complete: (request) => service.complete(team, request),
  };
};

/** Leaves out empty options. */
const given = (options: unknown) => Object.fromEntries(Object.entries(Object(options)).filter(([, value]) => value));
const calendarOptions = calendarConnectRequestSchema.omit({ redirectUri: true });
const cloudOptions = cloudConnectRequestSchema.omit({ redirectUri: true });

const cancelling = (find: (provider: unknown) => { cancel(): void }) => (provider?: unknown) =>
  handleAuthIpc(() => {
    find(provider).cancel();
    return { cancelled: true as const };
  });

function workToolHandlers<Params, Status, Connection, TeamStatus, TeamConnection>(
  flow: ConnectFlow<Params>,
  personal: Handshake<Params, Connection> & { getStatus(): Promise<Status> },
  team: TeamHandshake<Params, TeamConnection> & { getStatus(teamId: string): Promise<TeamStatus> },
) {
  const isTeam = (teamId: unknown): teamId is string => typeof teamId === "string" && teamId !== "";
  return {
    getStatus: (teamId?: unknown) =>
      handleAuthIpc<Status | TeamStatus>(() => (isTeam(teamId) ? team.getStatus(teamId) : personal.getStatus())),
    connect: (teamId?: unknown) =>
      handleAuthIpc<Connection | TeamConnection>(() =>
        isTeam(teamId) ? flow.run(inTeam(team, teamId)) : flow.run(personal),
      ),
    cancelConnect: cancelling(() => flow),
  };
}

export function registerConnectHandlers(config: ApiClientConfig): void {
  const client = <Of extends Domain>(load: () => Promise<Of>) => createLazyApiClient(load, config);
  const calendars = {
    google_calendar: client(async () => (await import("@shared/api/integrations")).googleCalendarConnectApi),
    microsoft_calendar: client(async () => (await import("@shared/api/integrations")).microsoftCalendarConnectApi),
  };
  const drives = {
    google_drive: client(async () => (await import("@shared/api/cloud-connections")).googleDriveConnectApi),
    onedrive: client(async () => (await import("@shared/api/cloud-connections")).oneDriveConnectApi),
    dropbox: client(async () => (await import("@shared/api/cloud-connections")).dropboxConnectApi),
  };
  const github = client(async () => (await import("@shared/api/github-integration")).githubConnectApi);
  const slack = client(async () => (await import("@shared/api/slack")).slackConnectApi);
  const figma = client(async () => (await import("@shared/api/figma")).figmaConnectApi);
  const figmaTeam = client(async () => (await import("@shared/api/figma")).figmaTeamConnectApi);

  handleRequests("integrations", {
    connectCalendar: (provider, options) =>
      handleAuthIpc(() => {
        const name = calendarProviderSchema.parse(provider);
        const { connect, complete } = calendars[name];
        const chosen = calendarOptions.parse(given(options));
        return CALENDAR_PROVIDER_FLOWS[name].run({
          connect: (request) => connect({ ...request, ...chosen }),
          complete,
        });
      }),
    cancelCalendarConnect: cancelling((provider) => CALENDAR_PROVIDER_FLOWS[calendarProviderSchema.parse(provider)]),
  });

  handleRequests("cloudConnections", {
    connect: (teamId, provider, options) =>
      handleAuthIpc(() => {
        const name = driveLinkKindSchema.parse(provider);
        const { connect, complete } = drives[name];
        const chosen = cloudOptions.parse(given(options));
        return CLOUD_PROVIDER_FLOWS[name].run(
          inTeam({ connect: (team, request) => connect(team, { ...request, ...chosen }), complete }, teamId),
        );
      }),
    cancelConnect: cancelling((provider) => CLOUD_PROVIDER_FLOWS[driveLinkKindSchema.parse(provider)]),
  });

  handleRequests("githubIntegration", {
    connect: (teamId) =>
      handleAuthIpc(() =>
        TOOL_FLOWS.github.run(
          inTeam(
            {
              async connect(team, request) {
                const { installUrl, state } = await github.connect(team, request);
                return { authUrl: installUrl, state };
              },
              complete: github.complete,
            },
            teamId,
          ),
        ),
      ),
    cancelConnect: cancelling(() => TOOL_FLOWS.github),
  });

  handleRequests("slack", {
    connect: (teamId) => handleAuthIpc(() => TOOL_FLOWS.slack.run(inTeam(slack, teamId))),
    cancelConnect: cancelling(() => TOOL_FLOWS.slack),
  });

  handleRequests("figma", {
    connect: () => handleAuthIpc(() => TOOL_FLOWS.figma.run(figma)),
    teamConnect: (teamId) => handleAuthIpc(() => TOOL_FLOWS.figma.run(inTeam(figmaTeam, teamId))),
    cancelConnect: cancelling(() => TOOL_FLOWS.figma),
  });

  handleRequests(
    "notion",
    workToolHandlers(
      TOOL_FLOWS.notion,
      client(async () => (await import("@shared/api/notion")).notionAccountApi),
      client(async () => (await import("@shared/api/notion")).notionTeamAccountApi),
    ),
  );
  handleRequests(
    "trello",
    workToolHandlers(
      TOOL_FLOWS.trello,
      client(async () => (await import("@shared/api/trello")).trelloAccountApi),
      client(async () => (await import("@shared/api/trello")).trelloTeamAccountApi),
    ),
  );
  handleRequests(
    "asana",
    workToolHandlers(
      TOOL_FLOWS.asana,
      client(async () => (await import("@shared/api/asana")).asanaAccountApi),
      client(async () => (await import("@shared/api/asana")).asanaTeamAccountApi),
    ),
  );
}
