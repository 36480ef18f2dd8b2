/** White space, control characters and the backslash, which parsers read differently than people do. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: a control character is exactly what must not pass
const FORBIDDEN_URL_CHARS = /[\s\u0000-\u001f\u007f\\]/;

const URL_PARTS_PATTERN = /^https:\/\/([^/?#]*)([^?#]*)(?:\?([^#]*))?/i;

export interface HttpsAddress {
  /** Host, port and user part as written, in lower case. */
  authority: string;
  path: string;
  query: string | undefined;
}

/** Splits an address as it was written, without the corrections that a URL parser makes. */
export function splitHttpsAddress(text: string): HttpsAddress | null {
  const trimmed = text.trim();
  const parts = FORBIDDEN_URL_CHARS.test(trimmed) ? null : URL_PARTS_PATTERN.exec(trimmed);
  return parts && { authority: (parts[1] ?? "").toLowerCase(), path: parts[2] ?? "", query: parts[3] };
}

/** The domain itself or one below it; not one that only ends in the same letters. */
export const isHostWithin = (hostName: string, domain: string): boolean =>
  hostName === domain || hostName.endsWith(`.${domain}`);
