import { expect, it } from "vitest";
import {
  mapWebAuthnClientErrorMessage,
  WEBAUTHN_CANCELLED_MESSAGE,
  WEBAUTHN_FAILED_MESSAGE,
  WEBAUTHN_TIMED_OUT_MESSAGE,
} from "./webauthn-messages";

it.each([
  [" ", WEBAUTHN_FAILED_MESSAGE],
  ["The operation either timed out or was not allowed.", WEBAUTHN_CANCELLED_MESSAGE],
  ["Request Timeout", WEBAUTHN_TIMED_OUT_MESSAGE],
  [" No such key ", "No such key"],
])("describes the passkey error %j as %j", (raw, message) => expect(mapWebAuthnClientErrorMessage(raw)).toBe(message));
