/** Names that are the same in every language, even inside a sentence. */
const NAMES =
  "Tarnivex Apple Asana CSV Discord Figma GitHub Google Microsoft Notion Outlook PDF Slack Trello URL Zapier Zaps ZIP".split(
    " ",
  );
export const NAME = new RegExp(`(?<![A-Za-z])(?:${NAMES.join("|")})(?![A-Za-z])`, "g");
export const PLACEHOLDER = /\{\{[^}]*\}\}/g;

/** Whether a text contains words to translate besides names and placeholders. */
export const hasWords = (text) => /[A-Za-z]/.test(text.replace(PLACEHOLDER, "").replace(NAME, ""));
