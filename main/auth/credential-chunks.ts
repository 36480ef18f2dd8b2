/** Credential stores limit the length of an entry, so a long value is divided among several. */
const KEYRING_MAX_PLAIN_CREDENTIAL_BYTES = 2400;
const KEYRING_CHUNK_SOURCE_BYTES = 1536;
const KEYRING_CHUNK_MARKER_PREFIX = "__tvx-chunks-v1__:";

export const shouldChunkCredential = (value: string): boolean =>
  Buffer.byteLength(value) > KEYRING_MAX_PLAIN_CREDENTIAL_BYTES;

/** A cut may split a character, so only the joined bytes can be read as text. */
export function buildChunkParts(value: string): string[] {
  const bytes = Buffer.from(value);
  const parts: string[] = [];
  for (let start = 0; start < bytes.length; start += KEYRING_CHUNK_SOURCE_BYTES) {
    parts.push(bytes.subarray(start, start + KEYRING_CHUNK_SOURCE_BYTES).toString("base64"));
  }
  return parts;
}

export const joinChunkParts = (parts: readonly string[]): string =>
  Buffer.concat(parts.map((part) => Buffer.from(part, "base64"))).toString();

/**
 * The main entry of a long value says how many chunks there are, and in which of two rows. A new value uses the other
 * row, so that the old one stays complete until the marker changes.
 */
export interface ChunkMarker {
  count: number;
  row: "" | "b";
}

export const buildChunkMarker = ({ count, row }: ChunkMarker): string => `${KEYRING_CHUNK_MARKER_PREFIX}${count}${row}`;

/** Returns null for a value that isn't divided. */
export function parseChunkMarker(text: string): ChunkMarker | null {
  if (!text.startsWith(KEYRING_CHUNK_MARKER_PREFIX)) {
    return null;
  }
  const count = Number.parseInt(text.slice(KEYRING_CHUNK_MARKER_PREFIX.length), 10);
  return count >= 1 ? { count, row: text.endsWith("b") ? "b" : "" } : null;
}

export const chunkAccountName = (account: string, { row }: ChunkMarker, index: number): string =>
  `${account}#${row}${index}`;
