/** Undefined for what is missing or no JSON, such as a stored text that was cut short. */
export function parseJson(text: string | null | undefined): unknown {
  try {
    return text ? JSON.parse(text) : undefined;
  } catch {
    return undefined;
  }
}
