/*
 * Holds the sentences that users read for error codes of cloud storage, calendars and meeting
 * links. The keys are the codes and there is no logic, only one table for each provider or
 * feature. Providers have separate codes for the same situation, such as a revoked token, so a
 * change of wording usually has to be repeated in several tables.
 */
import type { Messages } from "./table";

/**
 * Missing permissions and a revoked token have separate texts because the remedy differs: the
 * first asks the user to disconnect before connecting again, the second only to connect.
 */
export const DRIVE_USER_MESSAGES: Messages = {
  DRIVE_NOT_CONNECTED: "Connect Google Drive to browse files.",
  DRIVE_SCOPE_INSUFFICIENT: "Disconnect and connect Google Drive again to browse files.",
  DRIVE_TOKEN_REVOKED: "Google Drive access expired. Connect again.",
  DRIVE_FILE_NOT_FOUND: "That Google Drive file could not be found.",
  DRIVE_FILE_ACCESS_DENIED: "You do not have access to that Google Drive file.",
  DRIVE_LINK_LIMIT: "This task already has the maximum number of Drive links.",
  DRIVE_LINK_DUPLICATE: "This file is already linked to the task.",
  DRIVE_LINK_NOT_FOUND: "That Drive link could not be found.",
  DRIVE_LINK_URL_MISMATCH: "That link URL does not match the selected file.",
  DRIVE_CONNECT_CANCELLED: "Google Drive connection was cancelled.",
};

/**
 * Follows the Drive table, but has no entries for missing permissions or for a link that doesn't
 * match its file.
 */
export const ONEDRIVE_USER_MESSAGES: Messages = {
  ONEDRIVE_NOT_CONNECTED: "Connect OneDrive to browse files.",
  ONEDRIVE_TOKEN_REVOKED: "OneDrive access expired. Connect again.",
  ONEDRIVE_FILE_NOT_FOUND: "That OneDrive file could not be found.",
  ONEDRIVE_FILE_ACCESS_DENIED: "You do not have access to that OneDrive file.",
  ONEDRIVE_LINK_LIMIT: "This task already has the maximum number of OneDrive links.",
  ONEDRIVE_LINK_DUPLICATE: "This OneDrive file is already linked.",
  ONEDRIVE_LINK_NOT_FOUND: "That link could not be found.",
  ONEDRIVE_CONNECT_CANCELLED: "OneDrive connection was cancelled.",
};

/**
 * Covers connecting and reading files only. Unlike the two tables above, it has no entries for
 * links on tasks.
 */
export const DROPBOX_USER_MESSAGES: Messages = {
  DROPBOX_CONNECT_CANCELLED: "Dropbox connection was cancelled.",
  DROPBOX_SCOPE_INSUFFICIENT: "Dropbox access is incomplete. Connect again and allow access to your files.",
  DROPBOX_TOKEN_REVOKED: "Dropbox access expired. Reconnect this account.",
  DROPBOX_FILE_NOT_FOUND: "That Dropbox file or folder could not be found.",
  DROPBOX_FILE_ACCESS_DENIED: "You do not have access to that Dropbox file.",
};

/**
 * These codes name no provider, so the texts speak of accounts in general. The limit is mentioned
 * without a number and stays correct if the number changes.
 */
export const CLOUD_USER_MESSAGES: Messages = {
  CLOUD_CONNECTION_LIMIT: "You have reached the limit of connected accounts. Disconnect one to add another.",
  CLOUD_CONNECTION_MODE_MISMATCH: "This account isn't available with the team's current account settings.",
  CLOUD_CONNECTION_NOT_FOUND: "That account is no longer connected.",
};

/**
 * Has the same five cases as the Outlook table below. A case added to one probably needs a
 * counterpart in the other.
 */
export const GOOGLE_CALENDAR_USER_MESSAGES: Messages = {
  GOOGLE_CALENDAR_TOKEN_REVOKED: "Google Calendar access expired. Connect again.",
  GOOGLE_CALENDAR_SCOPE_INSUFFICIENT: "Google Calendar permissions are insufficient. Disconnect and reconnect.",
  GOOGLE_CALENDAR_CONNECT_CANCELLED: "Google Calendar connection was cancelled.",
  GOOGLE_CALENDAR_NOT_FOUND: "That Google Calendar could not be found.",
  GOOGLE_CALENDAR_EVENT_NOT_FOUND: "That Google Calendar event could not be found.",
};

/**
 * The codes say Microsoft while the texts say Outlook, the name under which users know the
 * calendar.
 */
export const MICROSOFT_CALENDAR_USER_MESSAGES: Messages = {
  MICROSOFT_CALENDAR_TOKEN_REVOKED: "Outlook Calendar access expired. Connect again.",
  MICROSOFT_CALENDAR_SCOPE_INSUFFICIENT: "Outlook Calendar permissions are insufficient. Disconnect and reconnect.",
  MICROSOFT_CALENDAR_CONNECT_CANCELLED: "Outlook Calendar connection was cancelled.",
  MICROSOFT_CALENDAR_NOT_FOUND: "That Outlook calendar could not be found.",
  MICROSOFT_CALENDAR_EVENT_NOT_FOUND: "That Outlook calendar event could not be found.",
};

/**
 * Each text points to something the user can change: the selection is empty, the selection is too
 * large, or the target isn't exactly one of the two kinds.
 */
export const CALENDAR_IMPORT_USER_MESSAGES: Messages = {
  CALENDAR_IMPORT_NO_EVENTS: "No events matched your import selection.",
  CALENDAR_IMPORT_LIMIT: "Too many events selected for one import.",
  CALENDAR_IMPORT_TARGET_INVALID: "Choose either a personal life context or a team calendar target.",
};

/**
 * The 10 is part of the text and isn't read from a setting, so it must be edited when the limit
 * changes. An invalid selection means that calendars are gone from the account, while "not found"
 * means that the account itself is.
 */
export const CALENDAR_CONNECTION_USER_MESSAGES: Messages = {
  CALENDAR_CONNECTION_NOT_FOUND: "That calendar account is no longer connected.",
  CALENDAR_CONNECTION_LIMIT: "You can connect up to 10 calendar accounts. Disconnect one to add another.",
  CALENDAR_SELECTION_INVALID: "Some of those calendars are no longer in this account.",
};

/**
 * Mixes codes about links on a task with codes about creating a meeting in a calendar, which is
 * why some start with CALENDAR. The limit of 3 is written into the text and has to follow the real
 * limit by hand.
 */
export const MEETING_LINK_USER_MESSAGES: Messages = {
  MEETING_LINK_URL_INVALID: "That doesn't look like a valid meeting link. Paste the full https link.",
  MEETING_LINK_DUPLICATE: "This meeting link is already on the task.",
  MEETING_LINK_LIMIT: "A task can have up to 3 meeting links. Remove one to add another.",
  MEETING_LINK_NOT_FOUND: "That meeting link is no longer on this task.",
  CALENDAR_WRITE_ACCESS_REQUIRED: "Tarnivex needs permission to create meetings in this calendar.",
  CALENDAR_ACCOUNT_MISMATCH: "Sign in with the same account to allow meetings.",
  CALENDAR_NOT_WRITABLE: "You can't create events in that calendar. Pick another.",
  CALENDAR_RATE_LIMITED: "Your calendar provider is busy. Try again in a moment.",
  MEETING_TASK_NEEDS_TIME: "Set a date and time on this task first.",
  MEETING_PROVIDER_UNSUPPORTED_ACCOUNT: "Teams meetings need a work or school Microsoft account.",
  MEETING_CREATE_FAILED: "Couldn't create the meeting. Try again.",
};
