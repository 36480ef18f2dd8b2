const EXTERNAL_PROTOCOLS: readonly string[] = ["https:", "http:", "mailto:"];

/** Whether the client may open this address in the system's browser or mail program. */
export const isAllowedExternalOpenUrl = (address: string): boolean =>
  URL.canParse(address) && EXTERNAL_PROTOCOLS.includes(new URL(address).protocol);
