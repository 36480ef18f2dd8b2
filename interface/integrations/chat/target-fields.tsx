/*
 * Renders the field that says where a new chat destination posts: a choice of Slack channels or
 * the address of a Discord webhook. The Slack channels come from a resource of their own, keyed by
 * team and workspace, while the status tells which workspace is connected and which channels are
 * already taken. Failures flow back: a failed load can reload the status, and a channel refused on
 * saving reloads the channels. Both fields keep their value and error in the form they are given.
 */
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { looksLikeDiscordWebhookUrl, type SlackChannel } from "@shared/integrations/chat-destinations";
import { useEffect, useMemo } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { useTranslation } from "../../base/i18n";
import { createResource, useResource } from "../../data/resource";
import { FormField } from "../../kit/fields/form-field";
import type { Form } from "../../kit/fields/use-form";
import { AppSelect } from "../../kit/menus/app-select";
import { LoadingInline } from "../../kit/states/loading";
import { joinMeta } from "../kit/wording";
import type { ChatValues } from "./form";
import { reloadIfOutdated, SLACK } from "./services";
import { useSlackStatus } from "./slack-status";

interface SlackWorkspace {
  teamId: string;
  /** Distinguishes the channels of a workspace that was connected before. */
  workspaceId: string;
}

const slackChannels = createResource<SlackWorkspace, readonly SlackChannel[]>({
  // Team "team" with workspace "T" has the key "team T". When another workspace is connected, the
  // key changes, and the field no longer shows the former channels.
  keyOf: ({ teamId, workspaceId }) => `${teamId} ${workspaceId}`,
  teamOf: ({ teamId }) => teamId,
  initial: [],
  // The request takes just the team; the workspace serves only to keep the lists apart.
  async read({ teamId }) {
    try {
      return (await window.slack.listChannels(teamId)).channels;
    } catch (failure) {
      // A code such as `SLACK_TOKEN_REVOKED` means that the stored status is out of date too.
      // Reloading it lets the section offer to reconnect.
      reloadIfOutdated(SLACK, teamId, failure);
      // Thrown again so that the resource records the failure and the field can show it;
      // swallowed, it would leave `read` without a list.
      throw failure;
    }
  },
  resolveError: (failure) => resolveErrorMessage(failure, "Could not load Slack channels"),
});

export function SlackChannelField({ teamId, form }: { teamId: string; form: Form<ChatValues> }) {
  const { t } = useTranslation();
  const { connection, destinations } = useSlackStatus(teamId);
  // Null without a connection, as there is then no workspace whose channels could be listed.
  const workspace = connection && { teamId, workspaceId: connection.workspaceId };
  // Loads afresh whenever the field mounts, because channels and the bot's membership change in
  // Slack without this app taking part.
  const { data: channels, isLoading, error } = useResource(slackChannels, workspace, { forceOnMount: true });
  const refusal = form.errors.channelId;
  // A refused channel suggests that the list is stale. The effect depends on the message, so
  // typing elsewhere in the form doesn't reload again. The filter matches by team alone and so
  // covers all workspaces held for it.
  useEffect(() => {
    if (refusal) {
      slackChannels.outdate((shown) => shown.teamId === teamId);
    }
  }, [refusal, teamId]);

  // A channel that already has a destination stays visible but can't be chosen. A private channel
  // without the bot gets both badge texts; a public one that the bot has joined gets none.
  const options = useMemo(
    () =>
      channels.map(({ id, name, isPrivate, botIsMember }) => ({
        value: id,
        label: `#${name}`,
        badge: joinMeta(isPrivate && t("Private"), !botIsMember && t("Not joined")) || undefined,
        disabled: destinations.some(({ channelId }) => channelId === id),
      })),
    [channels, destinations, t],
  );
  // Undefined when nothing is chosen or the channel has left the list. The hint therefore compares
  // `botIsMember` with `false`, since a mere negation would also show it with no channel chosen.
  const chosen = channels.find(({ id }) => id === form.values.channelId);
  return (
    <FormField
      label={t("Channel")}
      required
      error={refusal ?? error ?? undefined}
      hint={chosen?.botIsMember === false ? t(getUserErrorMessage("SLACK_CHANNEL_NOT_JOINED")) : undefined}
    >
      {isLoading ? (
        <LoadingInline size="sm" label={t("Loading Slack channels")} />
      ) : (
        <AppSelect
          value={form.values.channelId}
          onChange={form.text("channelId").onChange}
          aria-label={t("Slack channel")}
          placeholder={t("Choose a channel")}
          options={options}
          disabled={form.isSaving}
        />
      )}
    </FormField>
  );
}

/**
 * The hint is advice, not an error: it appears for text that doesn't look like a webhook address,
 * while an empty field shows none. The check uses the trimmed text, which is also what gets sent.
 */
export function WebhookField({ form }: { form: Form<ChatValues> }) {
  const { t } = useTranslation();
  const typed = form.values.webhookUrl.trim();
  const refusal = form.errors.webhookUrl;
  return (
    <div>
      <FormField
        label={t("Webhook URL")}
        required
        error={refusal}
        hint={
          typed && !looksLikeDiscordWebhookUrl(typed)
            ? t("A Discord webhook URL starts with https://discord.com/api/webhooks/.")
            : undefined
        }
      >
        <input
          {...form.text("webhookUrl")}
          className="ui-input"
          inputMode="url"
          placeholder="https://discord.com/api/webhooks/…"
          autoComplete="off"
          autoCorrect="off"
          spellCheck={false}
        />
      </FormField>
      <details className="webhook-help">
        <summary>{t("Where do I find this?")}</summary>
        <ol>
          <li>{t("Open the channel's settings in Discord (Edit Channel).")}</li>
          <li>{t("Go to Integrations, then Webhooks.")}</li>
          <li>{t("Select New Webhook.")}</li>
          <li>{t("Select Copy Webhook URL and paste it here.")}</li>
        </ol>
      </details>
    </div>
  );
}
