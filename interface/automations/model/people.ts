/*
 * Turns a reference to a person, group or placeholder such as "the assignee" into the strings the
 * automation builder needs: a stable key, a chip label, a phrase inside the rule's sentence and an
 * example for the preview. Each function switches on the reference's kind, and the dynamic kinds
 * fall through to one shared table. Names of real users and teams come from the lookup functions
 * passed in as names, so nothing here loads or stores data.
 */
import type { AutomationAssigneeRef, AutomationPersonRef } from "@shared/company/automations/people";
import type { AutomationMention, DynamicPersonKind } from "@shared/company/automations/tokens";
import type { OrgRole } from "@shared/company/organisation";
import { msg } from "@shared/i18n/msg";
import { t } from "../../base/i18n";
import type { AutomationNames } from "./options";

type AnyRef = AutomationPersonRef | AutomationAssigneeRef;

const DYNAMIC_PEOPLE: Readonly<Record<DynamicPersonKind, { label: string; sample: string }>> = {
  assignee: { label: msg("Assignee", { context: "person" }), sample: "Dana Holt" },
  creator: { label: msg("Task creator"), sample: "Nico Brandt" },
  actor: { label: msg("Person who made the change"), sample: "Robin Vale" },
  mentioned: { label: msg("Person mentioned"), sample: "Lena Ortiz" },
  project_owner: { label: msg("Project owner"), sample: "Omar Haddad" },
};

const ROLE_MENTION_LABELS: Readonly<Record<OrgRole, string>> = {
  org_admin: msg("Admins"),
  org_manager: msg("Managers"),
  org_member: msg("Members"),
  org_guest: msg("Guests"),
};

/** English in every language, like all labels in texts. */
export const mentionLabel = (mention: AutomationMention): string =>
  mention.kind === "role" ? ROLE_MENTION_LABELS[mention.role] : DYNAMIC_PEOPLE[mention.kind].label;

/**
 * A role has no sample person, so its group label stands in; the other mentions use their example
 * name.
 */
export const sampleMention = (mention: AutomationMention): string =>
  mention.kind === "role" ? mentionLabel(mention) : DYNAMIC_PEOPLE[mention.kind].sample;

/**
 * The id is prefixed with its kind so that a user and a department with equal ids get different
 * keys. The remaining kinds return the kind alone, so two rotations with different people share
 * the key "round_robin".
 */
export function personRefKey(ref: AnyRef): string {
  switch (ref.kind) {
    case "user":
      return `user:${ref.userId}`;
    case "role":
      return `role:${ref.role}`;
    case "department":
      return `department:${ref.teamId}`;
    default:
      return ref.kind;
  }
}

/** For chips and buttons. */
export function personRefLabel(ref: AnyRef, names: AutomationNames): string {
  switch (ref.kind) {
    case "user":
      return names.user(ref.userId);
    case "department":
      return names.team(ref.teamId);
    case "round_robin":
      return t("Take turns ({{number}} people)", { number: ref.userIds.length });
    default:
      return t(mentionLabel(ref), { context: "person" });
  }
}

/** For the rule's sentence. */
export function personPhrase(ref: AnyRef, names: AutomationNames): string {
  switch (ref.kind) {
    case "user":
      return names.user(ref.userId);
    case "department":
      return `everyone in ${names.team(ref.teamId)}`;
    case "round_robin":
      // Three chosen people give "3 people, taking turns"; an empty rotation drops the number so
      // the sentence doesn't read "0 people".
      return ref.userIds.length > 0 ? `${ref.userIds.length} people, taking turns` : "people taking turns";
    case "role":
      return mentionLabel(ref);
    default:
      // Labels start with a capital for use on chips, so they are lowered inside a sentence: "Task
      // creator" becomes "the task creator".
      return `the ${mentionLabel(ref).toLowerCase()}`;
  }
}

/** For the preview. */
export function samplePerson(ref: AnyRef, names: AutomationNames): string {
  switch (ref.kind) {
    case "user":
    case "department":
      return personPhrase(ref, names);
    case "round_robin":
      return "the next person in the rotation";
    case "role":
      return `all ${mentionLabel(ref)}`;
    default:
      return sampleMention(ref);
  }
}
