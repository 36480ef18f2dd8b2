/** The type of the message with which the service's passkey page reports its result to its window. */
export const WEBAUTHN_RESULT_MESSAGE = "tarnivex:webauthn-result";

/** The channel on which the client forwards this message to the main process. */
export const WEBAUTHN_BRIDGE_RESULT_CHANNEL = "auth:webauthnBridgeResult";
