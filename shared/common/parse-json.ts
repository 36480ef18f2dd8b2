/** Returns undefined if the text is missing or isn't valid JSON. */
export function parseJson(text: string | null | undefined): unknown {
  try {
    return text ? JSON.parse(text) : undefined;
  } catch {
    return undefined;
  }
}

/** Reads a list of texts, and leaves out all else. */
export function parseTextList(text: string | null | undefined): string[] {
  const list = parseJson(text);
  return Array.isArray(list) ? list.filter((entry) => typeof entry === "string") : [];
}
