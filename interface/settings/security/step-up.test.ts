import { expect, it } from "vitest";
import { buildProof, resolveProofAsked } from "./step-up";

const [PASSWORD, CODE] = [{ currentPassword: "secret" }, { code: " abcd-efgh" }];
const BOTH = { ...PASSWORD, ...CODE };

it.each([
  ["disableTotp", true, true, "authenticator", BOTH],
  ["disableTotp", false, true, "authenticator", CODE],
  ["regenerate", true, true, null, PASSWORD],
  ["regenerate", false, true, "authenticator-first", CODE],
  ["regenerate", false, false, "recovery-first", CODE],
  ["removePasskey", true, true, "authenticator-first", BOTH],
  ["removePasskey", true, false, "recovery-first", BOTH],
  ["reveal", true, true, "authenticator", BOTH],
  ["reveal", true, false, null, PASSWORD],
  ["reveal", false, false, "recovery-first", CODE],
] as const)("%s with a password: %s, an authenticator: %s", (use, hasPassword, totpEnabled, field, request) => {
  const asked = resolveProofAsked(use, { hasPassword, totpEnabled });
  expect(asked.code).toBe(field);
  expect(buildProof(asked, { password: "secret", ...CODE })).toStrictEqual(request);
});
