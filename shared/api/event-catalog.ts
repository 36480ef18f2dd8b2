import { EVENT_CATALOG_HEADER, EVENT_CATALOG_VERSION } from "../integrations/chat-destinations";

/** Tells the service which events this client knows, so that it names no newer one. */
export const EVENT_CATALOG_HEADERS = { [EVENT_CATALOG_HEADER]: String(EVENT_CATALOG_VERSION) } as const;
