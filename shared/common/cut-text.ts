/** Cuts a text to so many UTF-16 units, never through the middle of a character. */
export const cutText = (text: string, max: number): string =>
  text.length <= max ? text : text.slice(0, max).replace(/[\uD800-\uDBFF]$/, "");

/** At most so many units, the last of them an ellipsis where something is missing. */
export const shortenText = (text: string, max: number): string =>
  text.length <= max ? text : `${cutText(text, Math.max(0, max - 1))}…`;
