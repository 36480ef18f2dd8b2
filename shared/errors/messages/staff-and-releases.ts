/*
 * Holds the English sentences shown for error codes from the staff console, team lookups,
 * marketing images and downloads, runbooks, data exports and desktop releases. Each constant is a
 * plain lookup table from code to sentence, grouped by area. The Messages type checks the keys
 * against ErrorCode, but lets a table leave codes out, so a reader of a table has to be ready for
 * undefined. The tables share no state and can be read in any order.
 */
import type { Messages } from "./table";

/**
 * Several codes look alike but ask for different steps. STAFF_MFA_REQUIRED is for an account
 * without MFA, which has to be set up in the app first, while STAFF_ELEVATION_REQUIRED asks for a
 * fresh check. For tickets, ALREADY_CLAIMED means that someone else holds the ticket, NOT_CLAIMED
 * that the caller doesn't. Keep these sentences distinct, since each tells the reader what to do
 * next.
 */
export const STAFF_USER_MESSAGES: Messages = {
  STAFF_FORBIDDEN: "You do not have staff access.",
  STAFF_ELEVATION_REQUIRED: "Verify MFA again to open the staff console.",
  STAFF_MFA_REQUIRED: "Enable MFA on your account in the Tarnivex app before signing in here.",
  STAFF_USER_NOT_FOUND: "That user could not be found.",
  STAFF_CANNOT_DELETE_SELF: "You cannot delete your own account from the staff console.",
  STAFF_CANNOT_DELETE_STAFF: "Staff accounts cannot be deleted from the staff console.",
  STAFF_DELETE_USERNAME_MISMATCH: "Type the exact username to continue.",
  ACCOUNT_SUSPENDED: "This account has been suspended.",
  STAFF_REPORT_NOT_FOUND: "That report could not be found.",
  STAFF_REPORT_ALREADY_CLOSED: "This report has already been closed.",
  STAFF_CANNOT_SUSPEND_STAFF: "Staff accounts cannot be suspended.",
  STAFF_REPORT_SUBJECT_USER_REQUIRED: "Could not determine which user to suspend for this report.",
  STAFF_SESSION_NOT_FOUND: "That session could not be found.",
  STAFF_CANNOT_REVOKE_SELF_STAFF: "You cannot revoke your own staff access.",
  STAFF_CANNOT_REVOKE_LAST_STAFF: "Cannot revoke staff access from the last staff account.",
  STAFF_ACTION_CONFIRMATION_MISMATCH: "Confirmation text does not match.",
  STAFF_CANNOT_MODIFY_STAFF: "Staff accounts cannot be modified with this action.",
  STAFF_MASTER_ADMIN_REQUIRED: "Only master admins can perform this action.",
  STAFF_REPORT_ALREADY_ASSIGNED: "This report is already assigned to another staff member.",
  STAFF_INSUFFICIENT_ROLE: "Your staff role cannot perform this action.",
  STAFF_REPORT_BULK_INVALID: "These reports cannot be actioned together.",
  STAFF_CANNOT_IMPERSONATE_SELF: "You cannot open the desktop app as yourself.",
  STAFF_CANNOT_IMPERSONATE_STAFF: "Staff accounts cannot be opened in the desktop app.",
  STAFF_IMPERSONATION_SUSPENDED: "Suspended accounts cannot be opened in the desktop app.",
  STAFF_IMPERSONATION_NOT_ACTIVE: "No active desktop impersonation session.",
  STAFF_SUPPORT_TICKET_NOT_FOUND: "That support ticket could not be found.",
  STAFF_SUPPORT_TICKET_ALREADY_CLAIMED: "This ticket is already assigned to another staff member.",
  STAFF_SUPPORT_TICKET_NOT_CLAIMED: "You must be assigned to this ticket to unclaim it.",
  STAFF_SUPPORT_TICKET_MESSAGE_NOT_FOUND: "That message is no longer available.",
  STAFF_SUPPORT_TICKET_MESSAGE_NOT_DELETABLE:
    "This message cannot be removed. The opening message stays on the ticket.",
  STAFF_SUPPORT_TICKET_NOT_ESCALATED: "This ticket is not escalated, so it cannot be de-escalated.",
  PLATFORM_STATUS_INCIDENT_NOT_FOUND: "That status incident could not be found.",
  PLATFORM_STATUS_COMPONENT_NOT_FOUND: "That status component could not be found.",
  STAFF_BACKUP_UNAVAILABLE:
    "Backup controls are not available from the console right now. Ask a platform engineer to check server backup permissions.",
  STAFF_BACKUP_ALREADY_QUEUED:
    "A backup is already queued. Wait for the host cron watcher to finish before queuing another.",
  STAFF_BACKUP_RESTORE_ARCHIVE_NOT_FOUND: "That Postgres backup archive was not found.",
  STAFF_BACKUP_RESTORE_ALREADY_QUEUED:
    "A database restore is already queued or running. Wait for it to finish before starting another.",
  STAFF_BACKUP_RESTORE_CANCEL_NOT_ALLOWED: "This restore is already running and cannot be cancelled from the console.",
  STAFF_BACKUP_ALREADY_ON_CURRENT_LIVE: "Tarnivex is already on the current live database.",
  SECURITY_EVENT_NOT_FOUND: "That security event could not be found.",
  SECURITY_USER_ALREADY_LOCKED: "This account is already locked.",
  SECURITY_USER_NOT_LOCKED: "This account is not locked.",
};

/**
 * Kept apart from the staff table, so a caller that wants the team wording has to read this table
 * as well.
 */
export const STAFF_TEAM_USER_MESSAGES: Messages = {
  STAFF_TEAM_NOT_FOUND: "That team could not be found.",
};

/**
 * An image that is in use has to leave both the draft and the published site config before it can
 * be deleted; taking it out of one of them is not enough, and the sentence has to keep saying so.
 */
export const MARKETING_USER_MESSAGES: Messages = {
  MARKETING_SITE_ASSET_NOT_FOUND: "That marketing image could not be found.",
  MARKETING_SITE_ASSET_IN_USE: "Remove this image from the draft and published site config before deleting it.",
  MARKETING_SITE_ASSET_INVALID: "That image upload is not allowed.",
  MARKETING_PUBLIC_DOWNLOAD_DISABLED: "Desktop downloads are temporarily unavailable. Try again later.",
};

/**
 * The first sentence is about the whole catalog on this server, the second about a single runbook.
 */
export const RUNBOOK_USER_MESSAGES: Messages = {
  RUNBOOK_CATALOG_UNAVAILABLE: "Runbooks aren't available on this server.",
  RUNBOOK_NOT_FOUND: "That runbook wasn't found.",
};

/**
 * Both ACCOUNT_WARNING codes give the same sentence, because for the user a warning that is gone
 * and one already acknowledged come to the same thing. Code that must tell them apart has to
 * compare the codes, not the text. EXPORT_NOT_READY asks for a short wait, EXPORT_FAILED for a
 * later attempt.
 */
export const USER_EXPORT_MESSAGES: Messages = {
  INVALID_TIME_ZONE: "Pick a time zone from the list.",
  USER_NOT_FOUND: "That user couldn't be found.",
  EXPORT_FAILED: "We could not export your data. Please try again later.",
  EXPORT_NOT_READY: "Your export is still being prepared. Please try again shortly.",
  ACCOUNT_WARNING_NOT_FOUND: "This warning is no longer active.",
  ACCOUNT_WARNING_ALREADY_ACKNOWLEDGED: "This warning is no longer active.",
};

/**
 * The minimum version must not be newer than the published release. For example, requiring 2.1.0
 * while users can download only 2.0.0 would ask for an update that they can't get, so the sentence
 * says to publish first.
 */
export const DESKTOP_USER_MESSAGES: Messages = {
  RELEASE_NOT_FOUND: "That release could not be found.",
  DESKTOP_RELEASE_NOT_FOUND: "No desktop release is available yet.",
  CLIENT_UPDATE_MINIMUM_ABOVE_PUBLISHED:
    "Publish that desktop release before requiring it. The minimum version is newer than the release users can download.",
  DESKTOP_PLATFORM_UNSUPPORTED: "Tarnivex desktop is available for Windows, macOS, and Linux.",
};
