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
    ? { name: task.destination.name, events: task.destination.events }
    : { name: "", events: SLACK_DEFAULT_EVENTS.filter((event) => availableEvents.includes(event)) }),
});

export const toggleChatEvent = (events: readonly SlackEvent[], event: SlackEvent): SlackEvent[] =>
  events.includes(event) ? events.filter((other) => other !== event) : [...events, event];

export const buildCreateBody = ({ name, events }: ChatValues) => ({
  ...(name.trim() && { name: name.trim() }),
  events,
});

/** Returns only changed fields, or null. An empty name and another order of events don't count as changes. */
export function buildEditBody(saved: Pick<ChatDestination, "name" | "events">, values: ChatValues): ChatChange | null {
  const name = values.name.trim();
  const change = {
    ...(name && name !== saved.name && { name }),
    ...(values.events.toSorted().join() !== saved.events.toSorted().join() && { events: values.events }),
  };
  return Object.keys(change).length > 0 ? change : null;
}

export const canSubmitChatDialog = (task: ChatTask, values: ChatValues): boolean =>
  task.mode === "edit"
    ? buildEditBody(task.destination, values) !== null
    : values.channelId !== "" || looksLikeDiscordWebhookUrl(values.webhookUrl.trim());

export const isChatDialogDirty = (task: ChatTask, values: ChatValues): boolean =>
  values.webhookUrl.trim() !== "" || canSubmitChatDialog(task, values);
