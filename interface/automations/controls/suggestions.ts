import type { AutomationVariable } from "@shared/company/automations/availability";
import { AUTOMATION_MENTIONS, mentionToken } from "@shared/company/automations/tokens";
import { t } from "../../base/i18n";
import { filterByQuery } from "../../kit/fields/list-search";
import type { SuggestionRow } from "../../kit/mentions/suggestion-list";
import type { Mentionable } from "../model/options";
import { mentionLabel } from "../model/people";
import { VARIABLES } from "../model/variables";
import { displayMention, displayVariable, toWireText } from "../model/wire-text";

const MAX_QUERY = 40;
const MAX_PEOPLE = 8;

/** The text that is being completed, from `start` to the caret. */
interface TokenQuery {
  kind: "mention" | "variable";
  query: string;
  start: number;
}

export interface Suggestion extends SuggestionRow {
  /** English in every language. */
  insert: string;
}

/** Whether the caret is inside a complete "[Label]" or a username. */
const isInFinishedToken = (text: string, caret: number) =>
  [...text.matchAll(/@?\[[^[\]\n]*\]|@[\w.-]+/g)].some(
    ({ 0: token, index }) =>
      caret > index &&
      caret < index + token.length &&
      (token.endsWith("]") ? toWireText(token) !== token : caret > index + 1),
  );

export function findTokenQuery(text: string, caret: number): TokenQuery | null {
  const before = text.slice(0, caret);
  const mention = /(?<=^|[\s(])@(?:\[([^\]\n@]*)|([\w.-]*))$/.exec(before);
  const found = mention ?? /(?<!@)\[([^[\]\n]*)$/.exec(before);
  return found && found[0].length <= MAX_QUERY + 1 && !isInFinishedToken(text, caret)
    ? { kind: mention ? "mention" : "variable", query: found[1] ?? found[2] ?? "", start: found.index }
    : null;
}

export const variableSuggestions = (variables: readonly AutomationVariable[]): Suggestion[] =>
  variables.map((id) => ({
    id,
    label: t(VARIABLES[id].label),
    group: t("Details from the event"),
    insert: displayVariable(VARIABLES[id]),
  }));

const mentionSuggestions = (): Suggestion[] =>
  AUTOMATION_MENTIONS.map((mention) => ({
    id: mentionToken(mention),
    label: t(mentionLabel(mention), { context: "person" }),
    group: mention.kind === "role" ? t("Everyone with a role") : t("People involved"),
    insert: displayMention(mention),
  }));

/** Finds labels in the interface's language and in English. */
export function suggestionsFor(
  { kind, query }: TokenQuery,
  variables: readonly AutomationVariable[],
  people: readonly Mentionable[],
): Suggestion[] {
  const matching = (all: Suggestion[]) => filterByQuery(all, query, ({ label, insert }) => [label, insert]);
  if (kind === "variable") {
    return matching(variableSuggestions(variables));
  }
  return [
    ...matching(mentionSuggestions()),
    ...filterByQuery(people, query, ({ username, name }) => [username, name])
      .slice(0, MAX_PEOPLE)
      .map(({ userId, username, name }) => {
        const handle = `@${username}`;
        return { id: userId, label: name, hint: handle, group: t("People"), insert: handle };
      }),
  ];
}
