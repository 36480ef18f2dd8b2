/*
 * Describes Slack and Discord as two values of one shape, so that the forms, rows and actions
 * don't need to know which service they serve. `writesOf` builds the shared write logic over a
 * cached list: a write sends its request and then commits the result to that list, for one team.
 * Creating guards against a lost answer, and updating merges ticked events with the stored ones.
 * `SLACK` and `DISCORD` add their requests, texts and error codes. The codes decide which failures
 * reload the list and which one is shown in a row.
 */
import type { Unsure } from "@shared/api/operation";
import { upsertById } from "@shared/common/upsert";
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import type { ErrorCode } from "@shared/errors/codes";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { msg } from "@shared/i18n/msg";
import { makeOnce } from "../../data/lost-answers";
import { replayListEdit } from "../../data/replay-list";
import type { Resource } from "../../data/resource";
import { replayField } from "../../kit/fields/forms";
import type { FormEdit } from "../../kit/fields/use-form";
import { SlackIcon } from "../slack/mark";
import { discordDestinations } from "./discord-destinations";
import { DiscordIcon } from "./discord-mark";
import { buildCreateBody, type ChatChange, type ChatDestination, type ChatValues } from "./form";
import { slackStatus } from "./slack-status";

/**
 * `create` and `update` must resolve with the saved destination, because it is put into the list
 * as it is. What `remove` and `test` resolve with is ignored here.
 */
interface DestinationRequests<Destination> {
  create: (teamId: string, values: ChatValues) => Promise<Unsure<Destination>>;
  update: (teamId: string, id: string, change: ChatChange) => Promise<Destination>;
  remove: (teamId: string, id: string) => Promise<unknown>;
  test: (teamId: string, id: string) => Promise<unknown>;
}

/** Each write rejects on errors, and the list is then reloaded. */
function writesOf<List extends { destinations: ChatDestination[] }>(
  resource: Resource<string, List>,
  requests: DestinationRequests<List["destinations"][number]>,
) {
  // Shared by `create` and `update`. An update passes the destination's id as `turn`, the same
  // value that `remove` uses, so both writes to one destination share a turn; a new destination
  // has no id yet and passes none.
  const save = (teamId: string, send: () => Promise<ChatDestination>, turn?: string) =>
    resource.write({
      turn,
      only: teamId,
      send,
      // Replaces the destination with the same id or adds it if there is none, so a repeated
      // commit of one destination doesn't list it twice.
      commit: (list, saved) => ({ ...list, destinations: upsertById(list.destinations, saved) }),
    });
  return {
    // If the answer to the request is lost, `findMade` loads the list afresh and looks for a
    // destination that counts as new, rather than creating a second one. The key contains the team
    // and all values, so the same form sent again has the same key, while a changed name makes
    // another.
    create(teamId: string, values: ChatValues) {
      // Taken before the request is sent, so that destinations that already existed aren't
      // mistaken for the one just made. If no list has been loaded, it is empty.
      const held = resource.peek(teamId)?.destinations ?? [];
      return save(teamId, () =>
        makeOnce({
          key: JSON.stringify(["chat", teamId, values]),
          known: held,
          send: () => requests.create(teamId, values),
          // The list doesn't say which address a destination posts to, so the new one counts.
          findMade: async (isNew) =>
            (await resource.load(teamId, { force: true })).destinations.find(({ id }) => isNew({ id })),
        }),
      );
    },
    /** With the events, it needs their `edit`, because others may have ticked some in the meantime. */
    update(teamId: string, id: string, change: ChatChange, edit?: FormEdit<ChatValues>) {
      // The list is read inside `send`, when the write is carried out, and not when `update` is
      // called.
      async function send() {
        const { events } = change;
        // Only a change of events needs the stored list. Pausing with `{ enabled: false }`, for
        // example, skips the read and goes straight to the request.
        const { destinations = [] } = events ? await resource.readForWrite(teamId) : {};
        // Undefined if the destination is no longer in the list; the events are then sent as the
        // form had them. An empty stored list is still replayed on, since `[]` is truthy.
        const stored = destinations.find((other) => other.id === id)?.events;
        // The replayed events are spread after `change` so that they override its own. Example:
        // the form opened with `[]` and the user ticked `task.created`, while `["task.completed"]`
        // is now stored. `change.events` is `["task.created"]`, but `["task.completed",
        // "task.created"]` is sent.
        return requests.update(teamId, id, {
          ...change,
          ...(events && edit && stored && { events: replayField(edit.steps, "events", replayListEdit, stored) }),
        });
      }
      return save(teamId, send, id);
    },
    remove: (teamId: string, id: string) =>
      resource.write({
        turn: id,
        only: teamId,
        send: () => requests.remove(teamId, id),
        // Filters the list as it is at commit time, so changes to other destinations made during
        // the request are kept.
        commit: (list) => ({ ...list, destinations: list.destinations.filter((other) => other.id !== id) }),
      }),
    test: requests.test,
    reload: (teamId: string) => resource.outdate(teamId),
  };
}

/** The differences between Slack and Discord. The texts are English. */
export interface ChatService extends ReturnType<typeof writesOf> {
  Icon: typeof DiscordIcon;
  /** The field that contains the channel or address to post to. */
  target: "channelId" | "webhookUrl";
  showsHealthToAll: boolean;
  /** This error of a test is shown in the destination's row. */
  rowFailure: { code: ErrorCode; message: string };
  /** These errors mean that the list or its account is out of date. */
  reloadCodes: readonly string[];
  /**
   * The keys are listed one by one, so the compiler rejects a service that leaves a text out. Some
   * texts have placeholders, `{{name}}` or `{{limit}}`, that must be filled when translated.
   */
  texts: Record<
    | "add"
    | "editTitle"
    | "menu"
    | "limit"
    | "nameHint"
    | "audience"
    | "removeMessage"
    | "added"
    | "updated"
    | "tested"
    | "saveFailure"
    | "updateFailure"
    | "removeFailure",
    string
  >;
}

/**
 * Other failures do nothing here, and the caller still has to report the failure itself. With
 * Slack, `SLACK_TOKEN_REVOKED` reloads the status, while `SLACK_CHANNEL_NOT_JOINED` doesn't.
 */
export function reloadIfOutdated({ reloadCodes, reload }: ChatService, teamId: string, failure: unknown): void {
  if (reloadCodes.includes(normalizeAuthIpcError(failure).code)) {
    reload(teamId);
  }
}

export const SLACK: ChatService = {
  ...writesOf(slackStatus, {
    // The requests are arrow functions so that `window.slack` is looked up at each call. This
    // constant is built when the module loads, and the tests install their bridge after that.
    create: (teamId, values) =>
      window.slack.createDestination(teamId, { channelId: values.channelId, ...buildCreateBody(values) }),
    update: (...request) => window.slack.updateDestination(...request),
    remove: (...request) => window.slack.removeDestination(...request),
    test: (...request) => window.slack.testDestination(...request),
  }),
  Icon: SlackIcon,
  target: "channelId",
  showsHealthToAll: false,
  rowFailure: { code: "SLACK_CHANNEL_NOT_JOINED", message: getUserErrorMessage("SLACK_CHANNEL_NOT_JOINED") },
  reloadCodes: [
    "SLACK_DESTINATION_NOT_FOUND",
    "SLACK_DESTINATION_LIMIT",
    "SLACK_NOT_CONNECTED",
    "SLACK_TOKEN_REVOKED",
  ] satisfies ErrorCode[],
  texts: {
    add: msg("Add Slack channel"),
    editTitle: msg("Edit Slack channel"),
    menu: msg("Slack channel actions for {{name}}"),
    limit: msg("You can add up to {{limit}} Slack channels."),
    nameHint: msg("Defaults to the Slack channel name."),
    audience: msg("Anyone in that Slack channel can see these posts."),
    removeMessage: msg("Tarnivex stops posting to this channel. The Tarnivex app stays in your Slack workspace."),
    added: msg("Slack channel added"),
    updated: msg("Slack channel updated"),
    tested: msg("Test message sent to Slack"),
    saveFailure: msg("Could not save this Slack channel."),
    updateFailure: msg("Could not update this Slack channel"),
    removeFailure: msg("Could not remove this Slack channel"),
  },
};

/**
 * Unlike Slack's, the row failure is also one of the reload codes: a test that finds the webhook
 * unreachable writes the message into the row and reloads the list as well.
 */
export const DISCORD: ChatService = {
  ...writesOf(discordDestinations, {
    // The address is trimmed because pasted text often brings spaces or a line break along.
    create: (teamId, values) =>
      window.discord.create(teamId, { webhookUrl: values.webhookUrl.trim(), ...buildCreateBody(values) }),
    update: (...request) => window.discord.update(...request),
    remove: (...request) => window.discord.remove(...request),
    test: (...request) => window.discord.test(...request),
  }),
  Icon: DiscordIcon,
  target: "webhookUrl",
  showsHealthToAll: true,
  rowFailure: {
    code: "DISCORD_WEBHOOK_UNREACHABLE",
    message: msg("We couldn't reach that webhook. Replace it with a new one."),
  },
  reloadCodes: [
    "DISCORD_DESTINATION_NOT_FOUND",
    "DISCORD_DESTINATION_LIMIT",
    "DISCORD_WEBHOOK_UNREACHABLE",
  ] satisfies ErrorCode[],
  texts: {
    add: msg("Add Discord channel"),
    editTitle: msg("Edit Discord channel"),
    menu: msg("Discord channel actions for {{name}}"),
    limit: msg("You can add up to {{limit}} Discord channels."),
    nameHint: msg("Defaults to the Discord channel name."),
    audience: msg("Anyone in that Discord channel can see these posts."),
    removeMessage: msg(
      "Tarnivex stops posting to this channel. The webhook stays in Discord; you can delete it there. Automations that post here will fail until you change them.",
    ),
    added: msg("Discord channel added"),
    updated: msg("Discord channel updated"),
    tested: msg("Test message sent to Discord"),
    saveFailure: msg("Could not save this Discord channel."),
    updateFailure: msg("Could not update this Discord channel"),
    removeFailure: msg("Could not remove this Discord channel"),
  },
};
