/** The name of the small window of a call, the only one that the interface may open. It is filled by the interface. */
export const CALL_WINDOW_NAME = "tarnivex-call";
export const CALL_WINDOW_ADDRESS = "about:blank";
