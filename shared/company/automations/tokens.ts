import { type OrgRole, orgRoleSchema } from "../organisation";
import type { AutomationPersonRef } from "./people";

export const DYNAMIC_PERSON_KINDS = ["assignee", "creator", "actor", "mentioned", "project_owner"] as const;
export type DynamicPersonKind = (typeof DYNAMIC_PERSON_KINDS)[number];

/** People whom a text can mention by their role in the event. */
export type AutomationMention = Extract<AutomationPersonRef, { kind: DynamicPersonKind | "role" }>;

export const AUTOMATION_MENTIONS: readonly AutomationMention[] = [
  ...DYNAMIC_PERSON_KINDS.map((kind) => ({ kind })),
  ...orgRoleSchema.options.map((role: OrgRole) => ({ kind: "role" as const, role })),
];

const bodyOf = (mention: AutomationMention) => (mention.kind === "role" ? `role:${mention.role}` : mention.kind);

export const variableToken = (variable: string): string => `{{${variable}}}`;
export const mentionToken = (mention: AutomationMention): string => `@{${bodyOf(mention)}}`;

export const readMention = (body: string): AutomationMention | undefined =>
  AUTOMATION_MENTIONS.find((mention) => bodyOf(mention) === body);

/** If a function returns undefined, the token stays in the text. */
interface Replacements {
  variable: (key: string) => string | undefined;
  mention: (body: string) => string | undefined;
}

/** Replaces all tokens at once, so that tokens inside of inserted values are not replaced. */
export const replaceTokens = (text: string, { variable, mention }: Replacements): string =>
  text.replace(
    /\{\{([\w.]+)\}\}|@\{([\w:]+)\}/g,
    (token, key: string | undefined, body: string) => (key === undefined ? mention(body) : variable(key)) ?? token,
  );
