/*
 * Serves the Slack and Discord destinations that a user or team sends messages to, with the
 * connection to Slack itself. Each handler takes the call through small guards that either return
 * a value or refuse, then reads or writes the shared record stores. Slack handlers that need a
 * workspace pass through inSlack first and pick their channel from channelsOf, while Discord
 * destinations depend on a webhook address checked by acceptWebhook. Both kinds share the same
 * limit, starting fields and test delivery.
 */
import { createHash } from "node:crypto";
import { discordApi } from "@shared/api/discord";
import { slackApi, slackConnectApi } from "@shared/api/slack";
import { id } from "@shared/common/fields";
import {
  discordDestinationSchema,
  looksLikeDiscordWebhookUrl,
  slackChannelSchema,
  slackConnectionSchema,
  slackDestinationSchema,
  slackEventSchema,
} from "@shared/integrations/chat-destinations";
import { z } from "zod";
import { randomSecret } from "../accounts";
import { managed, outsideAccounts, userRef } from "../outside/accounts";
import { Records } from "../records";
import { refuse } from "../refusal";
import { type Caller, serve } from "../routes";
import type { Service } from "../state";
import { teams } from "./team-records";

/**
 * Spread into both list answers, and its limit is also what the create handlers enforce, so the
 * number shown and the number applied cannot drift apart.
 */
const offer = { limit: 5, availableEvents: slackEventSchema.options };

/** Tokens for connecting a user's Slack account. The id is the token, and it works once. */
const linkTokens = new Records("slack-link-tokens", z.object({ id: z.string() }), {
  missing: "SLACK_LINK_TOKEN_INVALID",
});

/** Creates a token, as the command in Slack does. */
export const issueSlackLinkToken = (service: Service): string =>
  linkTokens.insert(service, { owner: "", team: null }, { id: randomSecret() }).id;

const CHANNELS = [
  { id: "C01GENERAL", name: "general", isPrivate: false, botIsMember: true },
  { id: "C02OPENING", name: "opening-weekend", isPrivate: false, botIsMember: true },
  { id: "C03WORKSHOP", name: "workshop", isPrivate: true, botIsMember: false },
];

/** Slack channels that a test has added to those above. */
const addedChannels = new Records("slack-channels", slackChannelSchema, { missing: "SLACK_CHANNEL_NOT_FOUND" });

/**
 * The fixed channels come first, so findChannel picks the fixed one if an added channel has the
 * same id.
 */
const channelsOf = ({ service }: Caller) => [...CHANNELS, ...addedChannels.all(service).map(({ record }) => record)];

const accounts = new Records("slack-accounts", slackConnectionSchema.extend({ id }), {
  missing: "SLACK_NOT_CONNECTED",
});
export const slackDestinations = new Records("slack-destinations", slackDestinationSchema, {
  missing: "SLACK_DESTINATION_NOT_FOUND",
});
/**
 * The digest is optional. A destination stored without one matches no new webhook in the duplicate
 * check, since undefined never equals a hex string.
 */
export const discordDestinations = new Records(
  "discord-destinations",
  discordDestinationSchema.extend({ webhookDigest: z.string().optional() }),
  {
    missing: "DISCORD_DESTINATION_NOT_FOUND",
  },
);

export const slackAccount = outsideAccounts("slack", accounts, () => ({
  workspaceId: "T0HARBOUR",
  workspaceName: "Harbour Cycles",
}));

/**
 * Starting fields for a new destination of either kind. The const assertion keeps health as the
 * literal "active" instead of widening it to string.
 */
const fresh = ({ user }: Caller) => ({ enabled: true, health: "active", createdBy: userRef(user) }) as const;

/** Sends a test message, which always succeeds in the local service. */
function test<Rec extends { id: string }, Draft>(destinations: Records<Rec, Draft>, call: Caller) {
  // The body is replaced so that update writes the delivery time and nothing that the request
  // itself carried.
  destinations.update({ ...call, body: { lastDeliveredAt: new Date().toISOString() } });
  return { delivered: true as const };
}

/**
 * Checks the right to manage before the connection, then hands back the same call so that handlers
 * can wrap it in place.
 */
const inSlack = <Call extends Caller>(call: Call): Call =>
  slackAccount.current(managed(call)) ? call : refuse(409, "SLACK_NOT_CONNECTED");

const findChannel = (call: Caller, channelId: string) =>
  channelsOf(call).find(({ id }) => id === channelId) ?? refuse(404, "SLACK_CHANNEL_NOT_FOUND");

/** Checks a webhook's address. Only its hash and last characters are stored, because it contains a secret. */
function acceptWebhook(call: Caller, webhookUrl: string) {
  // refuse does not return, so the code below runs with a well-formed address even though there is
  // no else.
  if (!looksLikeDiscordWebhookUrl(webhookUrl)) {
    refuse(400, "DISCORD_WEBHOOK_URL_INVALID");
  }
  const webhookDigest = createHash("sha256").update(webhookUrl).digest("hex");
  // The comparison with call.id lets an update send the address that the destination already has.
  // Another destination with the same address is still a duplicate.
  if (discordDestinations.list(call).some((other) => other.webhookDigest === webhookDigest && other.id !== call.id)) {
    refuse(409, "DISCORD_WEBHOOK_DUPLICATE");
  }
  // Health and error code are part of the result, so giving a destination a new webhook also
  // clears an earlier failure.
  return { webhookDigest, webhookHint: webhookUrl.slice(-4), health: "active", lastErrorCode: null } as const;
}

export const discordRoutes = serve(discordApi, {
  list: (call) => ({ destinations: discordDestinations.list(call), ...offer }),
  create(call) {
    // With a limit of 5, the fifth destination is accepted and the sixth refused. This comes
    // before the webhook check, so a full list is reported even if the address is bad.
    if (discordDestinations.list(managed(call)).length >= offer.limit) {
      refuse(409, "DISCORD_DESTINATION_LIMIT");
    }
    const channel = { name: "announcements", channelName: "announcements" };
    return discordDestinations.create(call, {
      ...channel,
      ...fresh(call),
      ...acceptWebhook(call, call.body.webhookUrl),
    });
  },
  update(call) {
    const { webhookUrl } = managed(call).body;
    // Without a new address the extra fields are empty, which leaves the stored digest, hint and
    // health as they were.
    return discordDestinations.update(call, webhookUrl ? acceptWebhook(call, webhookUrl) : {});
  },
  remove: (call) => discordDestinations.delete(managed(call)),
  test: (call) =>
    discordDestinations.get(managed(call)).health === "invalid"
      ? refuse(422, "DISCORD_WEBHOOK_UNREACHABLE")
      : test(discordDestinations, call),
});

export const slackRoutes = [
  ...serve(slackApi, {
    // Does not go through inSlack, so someone without a connection gets a status instead of a
    // refusal.
    getStatus: (call) => ({
      connection: slackAccount.current(call),
      destinations: slackDestinations.list(call),
      ...offer,
    }),
    // Destinations cannot be used without the account, so they are deleted with it. The answer is
    // kept from the first step and returned after the loop.
    disconnect(call) {
      const answer = slackAccount.disconnect(call);
      for (const { id } of slackDestinations.list(call)) {
        slackDestinations.delete({ ...call, id });
      }
      return answer;
    },
    listChannels: (call) => ({ channels: channelsOf(inSlack(call)) }),
    createDestination(call) {
      const channel = findChannel(inSlack(call), call.body.channelId);
      const others = slackDestinations.list(call);
      if (others.length >= offer.limit) {
        refuse(409, "SLACK_DESTINATION_LIMIT");
      }
      if (others.some(({ channelId }) => channelId === channel.id)) {
        refuse(409, "SLACK_DESTINATION_DUPLICATE");
      }
      // The bot need not be in the channel yet: C03WORKSHOP can be saved here, but testDestination
      // refuses it until botIsMember is true.
      return slackDestinations.create(call, { name: channel.name, channelName: channel.name, ...fresh(call) });
    },
    updateDestination: (call) => slackDestinations.update(inSlack(call)),
    // Needs the right to manage but no Slack connection, unlike updating or testing.
    removeDestination: (call) => slackDestinations.delete(managed(call)),
    testDestination: (call) =>
      findChannel(call, slackDestinations.get(inSlack(call)).channelId).botIsMember
        ? test(slackDestinations, call)
        : refuse(409, "SLACK_CHANNEL_NOT_JOINED"),
    completeAccountLink({ service, user, body }) {
      // Removing the record is what uses the token up: a second attempt finds nothing and is
      // refused like an unknown token.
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
