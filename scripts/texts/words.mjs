/** Names that are the same in every language, even inside a sentence. */
const NAMES =
  "Tarnivex Apple Asana CSV Discord Figma GitHub Google Microsoft Notion Outlook PDF Slack Trello URL Zapier Zaps ZIP".split(
    " ",
  );
export const NAME = new RegExp(`(?<![A-Za-z])(?:${NAMES.join("|")})(?![A-Za-z])`, "g");
export const PLACEHOLDER = /\{\{[^}]*\}\}/g;

/** The English text of a key. "Open_tasks" is the text "Open" in one of its meanings. */
export const textOf = (key) => key.replace(/_[a-z]+$/, "");

/** Whether a text contains words to translate besides names and placeholders. */
export const hasWords = (text) => /[A-Za-z]/.test(text.replace(PLACEHOLDER, "").replace(NAME, ""));
