import {
  type DiscordDestination,
  looksLikeDiscordWebhookUrl,
  SLACK_DEFAULT_EVENTS,
  type SlackDestination,
  type SlackEvent,
} from "@shared/integrations/chat-destinations";

export type ChatDestination = SlackDestination | DiscordDestination;

/** The purpose of the dialog. */
export type ChatTask = { mode: "create" } | { mode: "edit" | "replace"; destination: ChatDestination };

export interface ChatValues {
  channelId: string;
  /** A secret, so it is only kept while the dialog is open. */
  webhookUrl: string;
  name: string;
  events: SlackEvent[];
}

export type ChatChange = Partial<Omit<ChatValues, "channelId"> & { enabled: boolean }>;

export const initialChatValues = (task: ChatTask, availableEvents: readonly SlackEvent[]): ChatValues => ({
  channelId: "",
  webhookUrl: "",
  ...(task.mode === "edit"
    ? { name: task.destination.name, events: task.destination.events.toSorted() }
    : { name: "", events: SLACK_DEFAULT_EVENTS.filter((event) => availableEvents.includes(event)) }),
});

export const toggleChatEvent = (events: readonly SlackEvent[], event: SlackEvent): SlackEvent[] =>
  events.includes(event) ? events.filter((other) => other !== event) : [...events, event].toSorted();

export const buildCreateBody = ({ name, events }: ChatValues) => ({
  ...(name.trim() && { name: name.trim() }),
  events,
});

/** What to send of the changed fields. An empty name isn't a change. */
export const buildEditBody = ({ name = "", events }: Partial<ChatValues>): ChatChange => ({
  ...(name.trim() && { name: name.trim() }),
  ...(events && { events }),
});

export const canSubmitChatDialog = (task: ChatTask, values: ChatValues, changed: Partial<ChatValues>): boolean =>
  task.mode === "edit"
    ? Object.keys(buildEditBody(changed)).length > 0
    : values.channelId !== "" || looksLikeDiscordWebhookUrl(values.webhookUrl.trim());
