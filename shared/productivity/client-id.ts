const UUID_HEX = 16;

/** Some environments have no `crypto`, and insecure pages lack parts of it. */
export const webCrypto = (): Partial<typeof globalThis.crypto> | undefined =>
  typeof globalThis.crypto === "object" ? (globalThis.crypto ?? undefined) : undefined;

export const fallbackRandomBytes = (): Uint8Array =>
  Uint8Array.from({ length: UUID_HEX }, () => Math.floor(Math.random() * 256));

/** Turns random bytes into a UUID of version 4. Changes the array. */
export function toUuid(bytes: Uint8Array): string {
  bytes[6] = ((bytes[6] ?? 0) & 0x0f) | 0x40;
  bytes[8] = ((bytes[8] ?? 0) & 0x3f) | 0x80;
  const digits = Array.from(bytes, (byte) => byte.toString(16).padStart(2, "0")).join("");
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, "$1-$2-$3-$4-");
}

/** Creates the id for a record before it is sent to the service. */
export function createClientId(): string {
  const service = webCrypto();
  if (service?.randomUUID) {
    return service.randomUUID();
  }
  return toUuid(service?.getRandomValues?.(new Uint8Array(UUID_HEX)) ?? fallbackRandomBytes());
}
