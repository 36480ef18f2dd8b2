import { expect, it } from "vitest";
import type { z } from "zod";
import { deleteAccountRequestSchema } from "./account-changes";
import {
  mfaRecoveryRegenerateRequestSchema,
  mfaRecoveryRevealRequestSchema,
  mfaWebauthnCeremonyTokenRequestSchema,
} from "./mfa";
import { displayNameValueSchema } from "./sign-in";

const ID = "11111111-1111-1111-1111-111111111111";
const TOO_SMALL = "Too small: expected string to have >=1 characters";
const PROOF = "currentPassword or code is required";

const cases: [string, z.ZodType, unknown, string[]][] = [
  ["a name in any script", displayNameValueSchema, "  Åsa-Lena O'Neil Jr. ", []],
  [
    "a blank name",
    displayNameValueSchema,
    "  ",
    ["Display name can't be empty", "Display name contains invalid characters"],
  ],
  [
    "a long name with a sign",
    displayNameValueSchema,
    "_".repeat(65),
    ["Too big: expected string to have <=64 characters", "Display name contains invalid characters"],
  ],
  ["a deletion", deleteAccountRequestSchema, { confirmation: "DELETE" }, []],
  [
    "a half-hearted deletion",
    deleteAccountRequestSchema,
    { confirmation: "delete" },
    ["Please type DELETE to confirm"],
  ],
  ["new recovery codes without proof", mfaRecoveryRegenerateRequestSchema, {}, [PROOF]],
  [
    "new recovery codes with empty proof",
    mfaRecoveryRegenerateRequestSchema,
    { currentPassword: "" },
    [TOO_SMALL, PROOF],
  ],
  ["a look at recovery codes", mfaRecoveryRevealRequestSchema, {}, []],
  ["a new passkey", mfaWebauthnCeremonyTokenRequestSchema, { mode: "register", challengeId: ID }, []],
  [
    "a passkey for no sign-in",
    mfaWebauthnCeremonyTokenRequestSchema,
    { mode: "authenticate" },
    ["challengeId or loginChallengeId is required for authenticate mode"],
  ],
  [
    "a passkey for two sign-ins",
    mfaWebauthnCeremonyTokenRequestSchema,
    { mode: "authenticate", challengeId: ID, loginChallengeId: ID },
    ["Provide either challengeId or loginChallengeId, not both"],
  ],
];

it.each(cases)("checks an account's request: %s", (_case, schema, request, messages) =>
  expect(schema.safeParse(request).error?.issues.map((issue) => issue.message) ?? []).toEqual(messages),
);
