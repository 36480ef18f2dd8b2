/** How the service's passkey page ends a ceremony: a message to its own window, which the client passes on. */
export const WEBAUTHN_RESULT_MESSAGE = "tarnivex:webauthn-result";

/** Carries that message to the main process, one way. */
export const WEBAUTHN_BRIDGE_RESULT_CHANNEL = "auth:webauthnBridgeResult";
