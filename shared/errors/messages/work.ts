/*
 * Holds the English sentences for errors in everyday work: tasks, projects, habits, goals,
 * routines, company workspaces, approvals and automations. Each area has its own lookup table,
 * checked against ErrorCode and allowed to be incomplete. Sentences about sharing follow one rule
 * throughout: the creator of an item decides who can see it.
 */
import type { Messages } from "./table";

/**
 * Comments have two codes with the same sentence, so the text doesn't show which one was raised. A
 * task that depends on itself has its own code; DEPENDENCY_CYCLE is for longer loops, such as A
 * needing B while B already needs A. After TASK_EDIT_CONFLICT the sentence promises the latest
 * version, so whoever shows it has to load that version too.
 */
export const TASK_USER_MESSAGES: Messages = {
  TASK_NOT_FOUND: "That task could not be found.",
  TASK_EDIT_CONFLICT: "Someone else just changed this task. Showing the latest version.",
  TASK_VISIBILITY_FORBIDDEN: "Only the task creator can change sharing.",
  TASK_EDITOR_NOT_SHARED: "Editors must also be included in the people this task is shared with.",
  ATTACHMENT_TOO_LARGE: "That file is too large to upload.",
  ATTACHMENT_TYPE_NOT_ALLOWED: "That file type is not allowed.",
  CATEGORY_IN_USE: "Remove this category from your tasks before deleting it.",
  DUPLICATE_CATEGORY_NAME: "You already have a category with that name.",
  ATTACHMENT_NOT_FOUND: "That attachment no longer exists.",
  COMMENT_NOT_FOUND: "This comment could not be found.",
  TASK_COMMENT_NOT_FOUND: "This comment could not be found.",
  COMMENT_DELETE_FORBIDDEN: "You can only delete your own comments.",
  TASK_CATEGORY_NOT_FOUND: "That task category could not be found.",
  TASK_CHANNEL_NOT_FOUND: "That channel could not be found on this team.",
  TASK_CHANNEL_INVALID_KIND: "Only text channels can be linked to a task.",
  TASK_CHANNEL_TEAM_MISMATCH: "That channel belongs to another team.",
  TASK_CHANNEL_NOT_ALLOWED: "Channels can only be linked to team tasks.",
  NOTE_NOT_FOUND: "That note no longer exists.",
  DEPENDENCY_CYCLE: "This dependency would create a cycle.",
  SELF_DEPENDENCY: "A task cannot depend on itself.",
  DEPENDENCY_NOT_FOUND: "That dependency could not be found.",
};

/**
 * Changing who can see a template is up to its creator, as for tasks.
 */
export const PROJECT_USER_MESSAGES: Messages = {
  PROJECT_NOT_FOUND: "This project could not be found.",
  TEMPLATE_NOT_FOUND: "That template could not be found.",
  TEMPLATE_VISIBILITY_FORBIDDEN: "Only the template creator can change who can see this template.",
  STATUS_REPORT_NOT_FOUND: "That status report could not be found.",
};

/**
 * Two sentences promise or assume something about the screen: a missing routine step says
 * "Refreshing", so the list has to be loaded again, and the habit count speaks of today's target.
 * With a target of 8, for instance, a count of 9 is too many.
 */
export const PLANNING_USER_MESSAGES: Messages = {
  HABIT_NOT_FOUND: "This habit no longer exists.",
  HABIT_VISIBILITY_FORBIDDEN: "Only the habit creator can change sharing.",
  HABIT_CHECK_IN_NOT_FOUND: "That check-in could not be found.",
  HABIT_CHECK_IN_ALREADY_EXISTS: "You already logged this habit for that date.",
  HABIT_CHECK_IN_COUNT_EXCEEDS_TARGET: "That's more than today's target.",
  GOAL_NOT_FOUND: "That goal could not be found.",
  GOAL_VISIBILITY_FORBIDDEN: "Only the goal creator can change sharing.",
  TEAM_NOTE_VISIBILITY_FORBIDDEN: "Only the note creator can change sharing.",
  ROUTINE_NOT_FOUND: "This routine no longer exists.",
  ROUTINE_STEP_NOT_FOUND: "That step was removed. Refreshing.",
  ROUTINE_PROGRESS_DATE_OUT_OF_RANGE: "You can only update today's routine.",
  ROUTINE_VISIBILITY_FORBIDDEN: "Only the routine creator can change sharing.",
  NOTIFICATION_NOT_FOUND: "That notification could not be found.",
  NOTIFICATION_PREFS_TEAM_INVALID: "You're no longer in that team.",
  NOTIFICATION_PREFS_TIMEZONE_INVALID: "Pick a valid time zone.",
  RECURRING_TASK_NOT_FOUND: "This recurring task could not be found.",
  RECURRING_TASK_VISIBILITY_FORBIDDEN: "Only the template creator can change sharing.",
};

/**
 * Not being a member and lacking a permission are separate cases: the second is for people who do
 * belong to the workspace.
 */
export const ORG_USER_MESSAGES: Messages = {
  ORG_MEMBERSHIP_NOT_FOUND: "You are not a member of this company workspace.",
  ORG_PERMISSION_DENIED: "You do not have permission to perform this action in this company workspace.",
  DEPARTMENT_PARENT_INVALID: "Departments can only be created directly under a company workspace root.",
};

/**
 * An item with an existing request gives DUPLICATE, a second decision on one request gives
 * ALREADY_DECIDED.
 */
export const APPROVAL_USER_MESSAGES: Messages = {
  APPROVAL_NOT_FOUND: "That approval request could not be found.",
  APPROVAL_DUPLICATE: "An approval request already exists for this item.",
  APPROVAL_ALREADY_DECIDED: "This request has already been decided.",
};

/**
 * The trigger decides which actions and conditions can be used, so changing it can make existing
 * ones unavailable. A test needs a real earlier event to run on, which is why it can't work before
 * the trigger has fired once.
 */
export const AUTOMATION_USER_MESSAGES: Messages = {
  AUTOMATION_ACTION_UNAVAILABLE: "One of the actions can't run for this trigger. Remove it or change the trigger.",
  AUTOMATION_CONDITION_FIELD_UNAVAILABLE:
    "One of the conditions doesn't apply to this trigger. Remove it or change the trigger.",
  AUTOMATION_TARGET_NOT_FOUND:
    "A person, department, project, or channel referenced by this automation is no longer in the company.",
  AUTOMATION_TEST_NO_SUBJECT:
    "Nothing has happened yet that this automation could run on. Try again after the trigger has fired once.",
  AUTOMATION_WEBHOOK_URL_BLOCKED: "That webhook URL is not allowed. Use a public https address.",
  RULE_NOT_FOUND: "That automation was not found.",
};
