import {
  AUTOMATION_MENTIONS,
  type AutomationMention,
  mentionToken,
  readMention,
  replaceTokens,
  variableToken,
} from "@shared/company/automations/tokens";
import { mentionLabel, sampleMention } from "./people";
import { VARIABLES } from "./variables";

// Labels in texts are English in every language, so that a text can be converted back.

const variables = new Map(Object.entries(VARIABLES));

export const displayVariable = ({ label }: { label: string }): string => `[${label}]`;
export const displayMention = (mention: AutomationMention): string => `@[${mentionLabel(mention)}]`;

const conversion =
  (
    writeVariable: (variable: { label: string; sample: string }) => string,
    writeMention: (mention: AutomationMention) => string,
  ) =>
  (wire: string): string =>
    replaceTokens(wire, {
      variable(key) {
        const variable = variables.get(key);
        return variable && writeVariable(variable);
      },
      mention(body) {
        const mention = readMention(body);
        return mention && writeMention(mention);
      },
    });

/** The text as it is edited: "[Task name] is done". */
export const toDisplayText = conversion(displayVariable, displayMention);

/** For the rule's sentence. */
export const toReadableText = conversion(
  ({ label }) => label,
  (mention) => `@${mentionLabel(mention)}`,
);

/** For the preview. */
export const toSampleText = conversion(
  ({ sample }) => sample,
  (mention) => `@${sampleMention(mention)}`,
);

const normalise = (label: string) => label.trim().toLowerCase();

const MENTION_TOKENS = new Map(AUTOMATION_MENTIONS.map((one) => [normalise(mentionLabel(one)), mentionToken(one)]));
const VARIABLE_TOKENS = new Map([...variables].map(([key, { label }]) => [normalise(label), variableToken(key)]));

/** Leaves brackets alone unless they contain a known label. */
export const toWireText = (display: string): string =>
  display
    .replace(/@\[([^[\]\n]*)\]/g, (typed, label: string) => MENTION_TOKENS.get(normalise(label)) ?? typed)
    .replace(/\[([^[\]\n]*)\]/g, (typed, label: string) => VARIABLE_TOKENS.get(normalise(label)) ?? typed);
