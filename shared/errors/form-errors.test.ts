/*
 * Checks how a failure is assigned to form fields, by its details first and by its code otherwise.
 */
import { expect, it } from "vitest";
import { mapApiErrorToFormFields, SLUG_CONFLICT_NAME_FIELD_MESSAGE } from "./form-errors";

/**
 * Expected for each slug conflict, whether it comes from the details or the code.
 */
const TAKEN = { name: SLUG_CONFLICT_NAME_FIELD_MESSAGE };

// An empty message counts as none, so in the fourth case the code decides.
it.each([
  ["the first message of a field", { details: { email: ["Bad", "Worse"], age: 3 } }, { email: "Bad" }],
  ["a slug before the name", { details: { slug: ["Taken"], name: ["Short"] } }, TAKEN],
  ["a slug after the name", { details: { name: ["Short"], slug: "Taken" } }, TAKEN],
  ["a code of one field", { code: "SLUG_ALREADY_EXISTS", details: { name: [""] } }, TAKEN],
  ["a code with its own text", { code: "USERNAME_ALREADY_EXISTS" }, { username: "That username is already taken." }],
  ["details that are text", { details: "broken" }, null],
  ["a code that every object has", { code: "constructor" }, null],
])("shows the error %s at its field in the form", (_case, failure, expected) =>
  expect(mapApiErrorToFormFields(failure)).toEqual(expected),
);
