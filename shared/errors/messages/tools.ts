/*
 * Holds the English sentences for failures in connections with other services: design files, code
 * hosting, task boards, chat channels, and apps that connect to Tarnivex. There is one lookup
 * table for each service or kind of connection, typed so that keys are checked against ErrorCode
 * and missing codes are allowed. The tables repeat a pattern: not connected, access lost, busy,
 * unreachable, duplicate, limit reached, no longer there. Limits that appear as numbers are plain
 * text, so they have to be changed by hand together with the limits they describe.
 */
import type { Messages } from "./table";

/**
 * Links and sources are two different things here. A link points to a file or frame, a source to a
 * saved team or project, so each has its own sentence for a wrong URL, a duplicate, a limit and a
 * missing item. Both limits read 10, but they are written separately, and changing one leaves the
 * other as it is.
 */
export const FIGMA_USER_MESSAGES: Messages = {
  FIGMA_NOT_CONNECTED: "Connect Figma in Settings to link files.",
  FIGMA_REAUTH_REQUIRED: "Reconnect Figma to keep linking files.",
  FIGMA_URL_INVALID: "Paste a link to a Figma file or frame.",
  FIGMA_FILE_NOT_ACCESSIBLE: "Your Figma account cannot open that file.",
  FIGMA_ITEM_NOT_FOUND: "That Figma file could not be found.",
  FIGMA_LINK_DUPLICATE: "This Figma link is already added.",
  FIGMA_LINK_LIMIT_REACHED: "You can add up to 10 Figma links here. Remove one to add another.",
  FIGMA_LINK_NOT_FOUND: "That Figma link is no longer here.",
  FIGMA_RATE_LIMITED: "Figma is busy. Try again in a moment.",
  FIGMA_SOURCE_URL_INVALID: "Paste a link to a Figma team or project.",
  FIGMA_SOURCE_NOT_FOUND: "That saved Figma team or project is no longer here.",
  FIGMA_SOURCE_DUPLICATE: "This Figma team or project is already saved.",
  FIGMA_SOURCE_LIMIT_REACHED: "You can save up to 10 Figma teams or projects. Remove one to add another.",
  FIGMA_SOURCE_NOT_ACCESSIBLE: "Your Figma account cannot open that team or project.",
  FIGMA_UPSTREAM_ERROR: "Could not reach Figma. Try again.",
};

/**
 * The connection belongs to a team, not to a single user. GITHUB_ALREADY_CONNECTED means that this
 * team has a connection, GITHUB_INSTALLATION_ALREADY_LINKED that another team holds the same
 * GitHub account. An invalid state is worded as an expired connection, since connecting again is
 * the way forward. The link limit is given without a number, so this sentence stays true if the
 * limit changes.
 */
export const GITHUB_USER_MESSAGES: Messages = {
  GITHUB_NOT_CONFIGURED: "GitHub is not available right now.",
  GITHUB_ALREADY_CONNECTED: "GitHub is already connected for this team.",
  GITHUB_NOT_CONNECTED: "Connect GitHub in team settings to link issues.",
  GITHUB_CONNECT_CANCELLED: "GitHub connection was cancelled.",
  GITHUB_STATE_INVALID: "Connection expired. Connect again.",
  GITHUB_INSTALLATION_NOT_FOUND: "We could not find that GitHub installation.",
  GITHUB_INSTALLATION_ALREADY_LINKED: "That GitHub account is already connected to another team.",
  GITHUB_INSTALLATION_SUSPENDED: "GitHub access was removed. Reconnect.",
  GITHUB_RATE_LIMITED: "GitHub is busy. Try again in a moment.",
  GITHUB_UPSTREAM_ERROR: "Could not reach GitHub. Try again.",
  GITHUB_URL_INVALID: "Paste a link to a GitHub issue or pull request.",
  GITHUB_REPO_NOT_ACCESSIBLE: "That repository is not shared with Tarnivex.",
  GITHUB_ITEM_NOT_FOUND: "That GitHub item could not be found.",
  GITHUB_LINK_DUPLICATE: "This GitHub item is already linked.",
  GITHUB_LINK_LIMIT_REACHED: "This task already has the maximum number of GitHub links.",
  GITHUB_LINK_NOT_FOUND: "That link could not be found.",
};

/**
 * The codes follow the same pattern as the Trello and Asana tables below, with a Notion database
 * as the thing that is connected. Access works differently, though: the user has to share the
 * database with the Tarnivex connection inside Notion, so the sentence names that step. A conflict
 * that can't be found is described as already resolved, so the user isn't sent looking for it.
 */
export const NOTION_USER_MESSAGES: Messages = {
  NOTION_NOT_CONNECTED: "Connect Notion in Settings to import and sync tasks.",
  NOTION_REAUTH_REQUIRED: "Reconnect Notion to keep your tasks in sync.",
  NOTION_RATE_LIMITED: "Notion is busy. Try again in a moment.",
  NOTION_UPSTREAM_ERROR: "Could not reach Notion. Try again.",
  NOTION_BINDING_NOT_FOUND: "That Notion database is no longer connected here.",
  NOTION_BINDING_DUPLICATE: "This Notion database is already added.",
  NOTION_BINDING_LIMIT_REACHED: "You can add up to 20 Notion databases. Remove one to add another.",
  NOTION_DATABASE_NOT_ACCESSIBLE:
    "Tarnivex cannot open that Notion database. Share it with the Tarnivex connection in Notion.",
  NOTION_MAPPING_INVALID: "Check the Notion property mapping and try again.",
  NOTION_IMPORT_TARGET_INVALID: "Pick a project or life context you can import into.",
  NOTION_CONFLICT_NOT_FOUND: "That conflict was already resolved.",
  NOTION_SYNC_DISABLED: "Turn sync on for this Notion database first.",
};

/**
 * Here a board is connected, and the mapping covers its lists and labels. When a board can't be
 * opened, the hint is to check what the user's own Trello account can see, not to share the board
 * with a connection as in Notion. A new kind of sync failure probably needs a sentence in all
 * three task tables.
 */
export const TRELLO_USER_MESSAGES: Messages = {
  TRELLO_NOT_CONNECTED: "Connect Trello in Settings to import and sync tasks.",
  TRELLO_REAUTH_REQUIRED: "Reconnect Trello to keep your tasks in sync.",
  TRELLO_RATE_LIMITED: "Trello is busy. Try again in a moment.",
  TRELLO_UPSTREAM_ERROR: "Could not reach Trello. Try again.",
  TRELLO_BINDING_NOT_FOUND: "That Trello board is no longer connected here.",
  TRELLO_BINDING_DUPLICATE: "This Trello board is already added.",
  TRELLO_BINDING_LIMIT_REACHED: "You can add up to 20 Trello boards. Remove one to add another.",
  TRELLO_BOARD_NOT_ACCESSIBLE: "Tarnivex cannot open that Trello board. Check that your Trello account can see it.",
  TRELLO_MAPPING_INVALID: "Check the Trello list and label mapping and try again.",
  TRELLO_IMPORT_TARGET_INVALID: "Pick a project or life context you can import into.",
  TRELLO_CONFLICT_NOT_FOUND: "That Trello conflict was already resolved.",
  TRELLO_SYNC_DISABLED: "Sync is off for this Trello board. Turn it on to sync now.",
};

/**
 * Here a project is connected, and the mapping covers its sections and fields. The word "project"
 * has two meanings in this table: in most sentences it is the Asana project, but in
 * ASANA_IMPORT_TARGET_INVALID it is the place in Tarnivex that receives the tasks. That sentence
 * is the same in the Notion and Trello tables.
 */
export const ASANA_USER_MESSAGES: Messages = {
  ASANA_NOT_CONNECTED: "Connect Asana in Settings to import and sync tasks.",
  ASANA_REAUTH_REQUIRED: "Reconnect Asana to keep your tasks in sync.",
  ASANA_RATE_LIMITED: "Asana is busy. Try again in a moment.",
  ASANA_UPSTREAM_ERROR: "Could not reach Asana. Try again.",
  ASANA_BINDING_NOT_FOUND: "That Asana project is no longer connected here.",
  ASANA_BINDING_DUPLICATE: "This Asana project is already added.",
  ASANA_BINDING_LIMIT_REACHED: "You can add up to 20 Asana projects. Remove one to add another.",
  ASANA_PROJECT_NOT_ACCESSIBLE: "Tarnivex cannot open that Asana project. Check that your Asana account can see it.",
  ASANA_MAPPING_INVALID: "Check the Asana section and field mapping and try again.",
  ASANA_IMPORT_TARGET_INVALID: "Pick a project or life context you can import into.",
  ASANA_CONFLICT_NOT_FOUND: "That Asana conflict was already resolved.",
  ASANA_SYNC_DISABLED: "Sync is off for this Asana project. Turn it on to sync now.",
};

/**
 * The webhook codes belong to adding a channel: INVALID is about the form of the URL, UNREACHABLE
 * about a URL that gave no usable answer. The destination codes concern channels that were
 * connected before. A paused channel still exists and can be resumed, so it must not be reported
 * with the sentence for one that is no longer connected.
 */
export const DISCORD_USER_MESSAGES: Messages = {
  DISCORD_WEBHOOK_URL_INVALID:
    "That doesn't look like a Discord webhook URL. Copy it from your channel's Integrations settings.",
  DISCORD_WEBHOOK_UNREACHABLE: "We couldn't reach that webhook. Check that it still exists in Discord.",
  DISCORD_WEBHOOK_DUPLICATE: "This webhook is already connected.",
  DISCORD_DESTINATION_LIMIT: "You have reached the limit of Discord channels. Remove one to add another.",
  DISCORD_DESTINATION_NOT_FOUND: "That Discord channel is no longer connected.",
  DISCORD_DESTINATION_PAUSED: "This Discord channel is paused. Resume it in team settings.",
  DISCORD_RATE_LIMITED: "Discord is busy. Try again in a moment.",
  DISCORD_DELIVERY_FAILED: "Couldn't send to Discord. Try again.",
};

export const SLACK_USER_MESSAGES: Messages = {
  SLACK_ALREADY_CONNECTED: "This team is already connected to a Slack workspace. Disconnect it first.",
  SLACK_NOT_CONNECTED: "Slack isn't connected to this team.",
  SLACK_OAUTH_STATE_INVALID: "The Slack sign-in expired. Try connecting again.",
  SLACK_OAUTH_DENIED: "Slack access wasn't approved.",
  SLACK_OAUTH_FAILED: "Couldn't connect to Slack. Try again.",
  SLACK_TOKEN_REVOKED: "Slack access was removed. Reconnect Slack to continue.",
  SLACK_RATE_LIMITED: "Slack is busy. Try again in a moment.",
  SLACK_DELIVERY_FAILED: "Couldn't send to Slack. Try again.",
  SLACK_CHANNEL_NOT_FOUND: "That Slack channel no longer exists.",
  SLACK_CHANNEL_NOT_JOINED:
    "Tarnivex can't post in that channel. In Slack, run /invite @Tarnivex there, then try again.",
  SLACK_DESTINATION_DUPLICATE: "This channel is already connected.",
  SLACK_DESTINATION_LIMIT: "You have reached the limit of Slack channels. Remove one to add another.",
  SLACK_DESTINATION_NOT_FOUND: "That Slack channel is no longer connected.",
  SLACK_SIGNATURE_INVALID: "That request couldn't be verified.",
  SLACK_USER_NOT_LINKED: "Link your Tarnivex account to create tasks from Slack.",
  SLACK_LINK_TOKEN_INVALID: "This link expired. Run the command in Slack again.",
  SLACK_TASK_ALREADY_EXISTS: "That message already has a task.",
};

/**
 * The roles are reversed here: another app asks for access to Tarnivex, and the user may be
 * reading the sentence inside that app. This is why the sentences name Tarnivex or say to go back
 * to the app. A missing scope or team is solved by reconnecting and approving more, while a wrong
 * client or redirect address is not something that the user can approve.
 */
export const OAUTH_PROVIDER_USER_MESSAGES: Messages = {
  INSUFFICIENT_SCOPE: "This connection doesn't have permission to do that. Reconnect Tarnivex and approve access.",
  OAUTH_AUTHORIZATION_CODE_INVALID: "The Tarnivex connection expired. Connect again.",
  OAUTH_CLIENT_INVALID: "This app isn't set up to connect to Tarnivex. Go back and try again.",
  OAUTH_GRANT_NOT_FOUND: "That connection no longer exists.",
  OAUTH_GRANT_REVOKED: "Tarnivex access was removed. Reconnect Tarnivex.",
  OAUTH_REDIRECT_URI_MISMATCH: "This connection request is not valid. Go back and try again.",
  OAUTH_REQUEST_EXPIRED: "This connection request expired. Start again from the app you were connecting.",
  OAUTH_SCOPE_INVALID: "This app asked for access Tarnivex doesn't offer.",
  OAUTH_TEAM_NOT_ALLOWED: "This connection doesn't include that team. Reconnect Tarnivex and choose it.",
};

/**
 * Some of these sentences answer a request, others explain why an event didn't arrive at Zapier.
 * The idempotency codes need different reactions: IN_PROGRESS means that the first request with
 * this id is still running, so trying again later makes sense. REUSED means that the id came with
 * different content, for example first to create one task and then another, so the same request
 * would fail again until it gets a new id.
 */
export const ZAPIER_HOOK_USER_MESSAGES: Messages = {
  CURSOR_INVALID: "That page of results is no longer valid. Start again from the first page.",
  HOOK_BACKLOG_DROPPED: "Too many events were waiting, so the oldest were dropped.",
  HOOK_EVENT_INVALID: "That Tarnivex event isn't available.",
  HOOK_FILTER_INVALID: "One of the trigger filters isn't valid.",
  HOOK_GRANT_INACTIVE: "The connection was removed, or the team no longer qualifies. Reconnect Tarnivex.",
  HOOK_LIMIT_REACHED:
    "This Tarnivex connection has reached its limit of active Zaps for triggers. Turn off an unused Zap to add another.",
  HOOK_NOT_FOUND: "That Zap is no longer connected.",
  HOOK_TARGET_REJECTED: "Zapier rejected the event.",
  HOOK_TARGET_TIMEOUT: "Zapier did not answer in time.",
  HOOK_TARGET_UNREACHABLE: "Tarnivex could not reach Zapier.",
  HOOK_URL_BLOCKED: "Tarnivex can't send events to that address.",
  HOOK_URL_INVALID: "That webhook address isn't valid.",
  IDEMPOTENCY_IN_PROGRESS: "That request is still being processed. Try again in a moment.",
  IDEMPOTENCY_KEY_INVALID: "The request id is not valid.",
  IDEMPOTENCY_KEY_REUSED: "This request id was already used for a different request.",
};
