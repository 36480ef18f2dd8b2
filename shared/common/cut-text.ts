/** Cuts a text to so many UTF-16 units, never through the middle of a character. */
export const cutText = (text: string, max: number): string =>
  text.length <= max ? text : text.slice(0, max).replace(/[\uD800-\uDBFF]$/, "");
