import { expect, it } from "vitest";
import {
  addressHandshake,
  authorizationCode,
  buildSlackIntegrationApiOriginRedirectUri,
  textHandshake,
} from "./connect";

it("sends the browser back to the service's origin, without the path of the API", () => {
  const uri = buildSlackIntegrationApiOriginRedirectUri("https://api.example.org:8443/base/api/v1/");
  expect(uri).toBe("https://api.example.org:8443/integrations/slack/callback");
});

it.each([
  ["text", textHandshake, "callback", true],
  ["address", addressHandshake, "callback", false],
  ["text", textHandshake, `https://example.org/${"a".repeat(500)}`, false],
  ["address", addressHandshake, `https://example.org/${"a".repeat(500)}`, false],
  ["address", addressHandshake, "http://127.0.0.1:3000/integrations/figma/callback", true],
  ["text", textHandshake, "tarnivex://integrations/dropbox/callback", false],
  ["address", addressHandshake, "tarnivex://integrations/figma/callback", false],
])("completes a connection by %s: %#", (_form, handshake, redirectUri, expected) => {
  const request = handshake.completeRequest(authorizationCode);
  expect(request.safeParse({ state: "s", code: "c", redirectUri }).success).toBe(expected);
});
