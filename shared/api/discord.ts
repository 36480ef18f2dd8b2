import { messageResponseSchema } from "../common/message";
import {
  createDiscordDestinationRequestSchema,
  discordDestinationSchema,
  discordDestinationsResponseSchema,
  discordTestResponseSchema,
  updateDiscordDestinationRequestSchema,
} from "../integrations/chat-destinations";
import { EVENT_CATALOG_HEADERS } from "./event-catalog";
import { domain, op } from "./operation";

const headers = EVENT_CATALOG_HEADERS;
const destination = { answer: discordDestinationSchema, checked: true, headers } as const;

export const discordApi = domain("discord", {
  list: op("GET /teams/:teamId/integrations/discord", { answer: discordDestinationsResponseSchema, headers }),
  create: op("POST /teams/:teamId/integrations/discord/destinations", {
    body: createDiscordDestinationRequestSchema,
    ...destination,
    once: true,
  }),
  update: op("PATCH /teams/:teamId/integrations/discord/destinations/:destinationId", {
    body: updateDiscordDestinationRequestSchema,
    ...destination,
  }),
  remove: op("DELETE /teams/:teamId/integrations/discord/destinations/:destinationId", {
    answer: messageResponseSchema,
    headers,
    gone: "DISCORD_DESTINATION_NOT_FOUND",
  }),
  test: op("POST /teams/:teamId/integrations/discord/destinations/:destinationId/test", {
    answer: discordTestResponseSchema,
    headers,
  }),
});
