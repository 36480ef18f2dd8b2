/** Spaces, control characters and backslashes. URL parsers read them differently than people do. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: a control character is exactly what must not pass
const FORBIDDEN_URL_CHARS = /[\s\u0000-\u001f\u007f\\]/;

const URL_PARTS_PATTERN = /^https:\/\/([^/?#]*)([^?#]*)(?:\?([^#]*))?/i;

export interface HttpsAddress {
  /** The host with port and user name as written, in lower case. */
  authority: string;
  path: string;
  query: string | undefined;
}

/** Splits an address without the corrections that URL parsers make. */
export function splitHttpsAddress(text: string): HttpsAddress | null {
  const trimmed = text.trim();
  const parts = FORBIDDEN_URL_CHARS.test(trimmed) ? null : URL_PARTS_PATTERN.exec(trimmed);
  return parts && { authority: (parts[1] ?? "").toLowerCase(), path: parts[2] ?? "", query: parts[3] };
}

/** True for the domain itself and its subdomains. */
export const isHostWithin = (hostName: string, domain: string): boolean =>
  hostName === domain || hostName.endsWith(`.${domain}`);
