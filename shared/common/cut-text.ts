/** Shortens a text to at most `max` UTF-16 units without splitting a character. */
export const cutText = (text: string, max: number): string =>
  text.length <= max ? text : text.slice(0, max).replace(/[\uD800-\uDBFF]$/, "");

/** Shortens a text and ends it with an ellipsis, which is included in `max`. */
export const shortenText = (text: string, max: number): string =>
  text.length <= max ? text : `${cutText(text, Math.max(0, max - 1))}…`;
