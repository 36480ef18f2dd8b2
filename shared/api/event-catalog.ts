import { EVENT_CATALOG_HEADER, EVENT_CATALOG_VERSION } from "../integrations/chat-destinations";

/** Tells the service which version of the event list this client knows, so that it doesn't use newer events. */
export const EVENT_CATALOG_HEADERS = { [EVENT_CATALOG_HEADER]: String(EVENT_CATALOG_VERSION) } as const;
