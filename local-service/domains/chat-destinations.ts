import { discordApi } from "@shared/api/discord";
import { slackApi, slackConnectApi } from "@shared/api/slack";
import { id } from "@shared/common/fields";
import {
  discordDestinationSchema,
  slackConnectionSchema,
  slackDestinationSchema,
  slackEventSchema,
} from "@shared/integrations/chat-destinations";
import { z } from "zod";
import { randomSecret } from "../accounts";
import { outsideAccounts, userRef } from "../outside/accounts";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Caller, serve } from "../routes";
import type { Service } from "../state";
import { teams } from "./team-records";

const offer = { limit: 10, availableEvents: slackEventSchema.options };

/** Each is good for one link, by whoever brings it: the id is the token. */
const linkTokens = new Records("slack-link-tokens", z.object({ id: z.string() }), {
  missing: "SLACK_LINK_TOKEN_INVALID",
});

/** What the command in Slack does. */
export const issueSlackLinkToken = (service: Service): string =>
  linkTokens.insert(service, { owner: "", team: null }, { id: randomSecret() }).id;

const CHANNELS = [
  { id: "C01GENERAL", name: "general", isPrivate: false, botIsMember: true },
  { id: "C02OPENING", name: "opening-weekend", isPrivate: false, botIsMember: true },
  { id: "C03WORKSHOP", name: "workshop", isPrivate: true, botIsMember: false },
];

const accounts = new Records("slack-accounts", slackConnectionSchema.extend({ id }), {
  missing: "SLACK_NOT_CONNECTED",
});
export const slackDestinations = new Records("slack-destinations", slackDestinationSchema, {
  missing: "SLACK_DESTINATION_NOT_FOUND",
});
export const discordDestinations = new Records("discord-destinations", discordDestinationSchema, {
  missing: "DISCORD_DESTINATION_NOT_FOUND",
});

export const slackAccount = outsideAccounts("slack", accounts, () => ({
  workspaceId: "T0HARBOUR",
  workspaceName: "Harbour Cycles",
}));

const fresh = ({ user }: Caller) => ({ enabled: true, health: "active", createdBy: userRef(user) }) as const;

/** A delivery that worked. */
function test<Rec extends { id: string }, Draft>(destinations: Records<Rec, Draft>, call: Caller) {
  destinations.update({ ...call, body: { lastDeliveredAt: new Date().toISOString() } });
  return { delivered: true as const };
}

export const chatDestinationRoutes = [
  ...serve(discordApi, {
    list: (call) => ({ destinations: discordDestinations.list(call), ...offer }),
    create: (call) =>
      discordDestinations.create(call, {
        name: "Discord channel",
        channelName: "announcements",
        webhookHint: call.body.webhookUrl.slice(-4),
        ...fresh(call),
      }),
    update: discordDestinations.update,
    remove: discordDestinations.delete,
    test: (call) => test(discordDestinations, call),
  }),
  ...serve(slackApi, {
    getStatus: (call) => ({
      connection: slackAccount.current(call),
      destinations: slackDestinations.list(call),
      ...offer,
    }),
    disconnect: slackAccount.disconnect,
    listChannels: () => ({ channels: CHANNELS }),
    createDestination(call) {
      const channel = CHANNELS.find((one) => one.id === call.body.channelId) ?? refuse(404, "SLACK_CHANNEL_NOT_FOUND");
      return slackDestinations.create(call, { name: channel.name, channelName: channel.name, ...fresh(call) });
    },
    updateDestination: slackDestinations.update,
    removeDestination: slackDestinations.delete,
    testDestination: (call) => test(slackDestinations, call),
    completeAccountLink({ service, user, body }) {
      linkTokens.remove(service, linkTokens.find(service, body.token) ?? refuse(400, "SLACK_LINK_TOKEN_INVALID"));
      const team = teams.all(service).find(({ record }) => record.members.some(({ userId }) => userId === user.id));
      return {
        teamId: team?.record.id ?? refuse(400, "SLACK_LINK_TOKEN_INVALID"),
        workspaceName: "Harbour Cycles",
        linkedAt: new Date().toISOString(),
      };
    },
  }),
  ...serve(slackConnectApi, { connect: slackAccount.connect, complete: slackAccount.complete }),
];
