import { z } from "zod";
import { dateTime, id, text, trimmedText, webAddressUpTo } from "../common/fields";
import { addressHandshake, authorizationCode, connectResponseSchema, userRefSchema } from "./connect";

/** The header that tells the service which events this client knows. */
export const EVENT_CATALOG_HEADER = "x-tarnivex-event-catalog";
export const EVENT_CATALOG_VERSION = 2;

export const slackEventSchema = z.enum([
  "task.created",
  "task.assigned",
  "task.completed",
  "task.overdue",
  "task.due_soon",
  "announcement.posted",
  "member.joined",
  "github.pr_merged",
  "approval.requested",
  "approval.decided",
  "task.deleted",
  "project.created",
  "project.completed",
  "project.health_changed",
  "project.deleted",
  "member.left",
  "note.created",
  "goal.completed",
]);
export const discordEventSchema = slackEventSchema;
export type SlackEvent = z.infer<typeof slackEventSchema>;

export const SLACK_DEFAULT_EVENTS: readonly SlackEvent[] = ["task.assigned", "task.completed", "announcement.posted"];

export const slackHealthSchema = z.enum(["active", "failing", "reauth_required"]);
export const discordHealthSchema = z.enum(["active", "failing", "invalid"]);

export const slackConnectionSchema = z.object({
  workspaceId: z.string(),
  workspaceName: z.string(),
  health: slackHealthSchema,
  connectedBy: userRefSchema.nullable(),
  connectedAt: dateTime,
});
export type SlackConnection = z.infer<typeof slackConnectionSchema>;

const destination = {
  id,
  name: text(1, 60),
  events: z.array(slackEventSchema),
  enabled: z.boolean(),
  lastDeliveredAt: dateTime.nullable(),
  createdBy: userRefSchema.nullable(),
  createdAt: dateTime,
};

export const slackDestinationSchema = z.object({
  ...destination,
  channelId: z.string(),
  channelName: z.string(),
  health: slackHealthSchema,
  lastErrorCode: z.string().nullable(),
});
export type SlackDestination = z.infer<typeof slackDestinationSchema>;

export const discordDestinationSchema = z.object({
  ...destination,
  channelName: z.string().nullable(),
  webhookHint: z.string().optional(),
  health: discordHealthSchema,
  lastErrorCode: z.string().nullish(),
});
export type DiscordDestination = z.infer<typeof discordDestinationSchema>;

const offer = { limit: z.int().min(1), availableEvents: z.array(slackEventSchema) };

export const slackStatusResponseSchema = z.object({
  connection: slackConnectionSchema.nullable(),
  destinations: z.array(slackDestinationSchema),
  ...offer,
});
export type SlackStatusResponse = z.infer<typeof slackStatusResponseSchema>;

export const discordDestinationsResponseSchema = z.object({
  destinations: z.array(discordDestinationSchema),
  ...offer,
});
export type DiscordDestinationsResponse = z.infer<typeof discordDestinationsResponseSchema>;

export const slackChannelSchema = z.object({
  id: z.string(),
  name: z.string(),
  isPrivate: z.boolean(),
  botIsMember: z.boolean(),
});
export type SlackChannel = z.infer<typeof slackChannelSchema>;
export const slackChannelsResponseSchema = z.object({ channels: z.array(slackChannelSchema) });

export const slackConnectRequestSchema = addressHandshake.connectRequest;
export const slackConnectResponseSchema = connectResponseSchema;
export const slackCompleteRequestSchema = addressHandshake.completeRequest(authorizationCode);

const chosen = { name: trimmedText(1, 60).optional(), events: z.array(slackEventSchema).max(20) };
const changed = { ...chosen, events: chosen.events.optional(), enabled: z.boolean().optional() };
const webhookUrl = webAddressUpTo(300);

const DISCORD_WEBHOOK_PATTERN =
  /^https:\/\/(?:ptb\.|canary\.)?discord(?:app)?\.com\/api(?:\/v\d+)?\/webhooks\/\d+\/[\w-]+\/?(?:\?\S*)?$/i;

export const looksLikeDiscordWebhookUrl = (address: string): boolean =>
  DISCORD_WEBHOOK_PATTERN.test(address) && webhookUrl.safeParse(address).success;

export const createSlackDestinationRequestSchema = z.object({ channelId: text(1, 40), ...chosen });
export const updateSlackDestinationRequestSchema = z.strictObject(changed);
export const createDiscordDestinationRequestSchema = z.object({ webhookUrl, ...chosen });
export const updateDiscordDestinationRequestSchema = z.strictObject({ ...changed, webhookUrl: webhookUrl.optional() });

/** If the message could not be delivered, the service returns an error instead. */
export const slackTestResponseSchema = z.object({ delivered: z.literal(true) });
export const discordTestResponseSchema = slackTestResponseSchema;
