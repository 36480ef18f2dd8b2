const isOtherLetter = (key: string) => /^[\p{L}\p{M}]$/u.test(key) && !/\p{Script=Latin}/u.test(key);

/**
 * The key that was pressed, for comparing it with a shortcut. If the keyboard has no Latin letters, the letter that most
 * others have in that place counts: "л" is "k".
 */
export function shortcutKey({ key, code }: Pick<KeyboardEvent, "key" | "code">): string {
  const letter = /^Key([A-Z])$/.exec(code)?.[1];
  if (!letter || !isOtherLetter(key)) {
    return key;
  }
  return key === key.toLowerCase() ? letter.toLowerCase() : letter;
}
