import { expect, it } from "vitest";
import { resolveEmailAlreadyExistsMessage } from "./sign-in-wording";
import { resolvePasswordRulesError, resolveSignupEmailFieldError } from "./sign-up-rules";
import { emailToUsername } from "./username";

const INVALID = "Enter a valid email address.";
const UNDELIVERABLE = "Enter an email you can actually receive mail at.";

it.each([
  ["  ", "Enter your email address."],
  ["a@b@harbour.com", INVALID],
  ["@harbour.com", INVALID],
  ["maja@harbour", INVALID],
  ["maja lind@harbour.com", INVALID],
  ["maja@mailinator.com", "Use a permanent email address. Temporary inbox services are not allowed."],
  ["maja@EXAMPLE.com", UNDELIVERABLE],
  ["maja@mail.example.com", null],
  ["t.e.s.t+shop@gmail.com", UNDELIVERABLE],
  ["t.e.s.t@outlook.com", null],
  ["test+shop@outlook.com", UNDELIVERABLE],
  ["test@harbour.com", null],
  [" Maja@Harbour.com ", null],
])("answers the sign-up address %j with %j", (email, message) =>
  expect(resolveSignupEmailFieldError(email)).toBe(message),
);

it.each([
  ["harbour", false],
  ["harbours", false],
  ["harbour1", true],
  ["harbör åå", true],
])("lets the password %j pass: %s", (password, passes) =>
  expect(resolvePasswordRulesError(password) === null).toBe(passes),
);

it.each([
  ["maja.lind+work@harbour.com", /^maja_lind_work$/],
  [".abc.@harbour.com", /^abc$/],
  [`${"a".repeat(40)}@harbour.com`, /^a{32}$/],
  ["ml@harbour.com", /^user_[0-9a-z]{6}$/],
])("makes a username of %s", (email, username) => expect(emailToUsername(email)).toMatch(username));

it.each([
  [["apple"], "An Apple account with this email already exists. Try signing in with Apple instead."],
  [
    ["apple", "google", "apple"],
    "A Google or Apple account with this email already exists. Try signing in with Google or Apple instead.",
  ],
  [["google", "myspace"], "An account with this email already exists. Try signing in instead."],
])("names the providers %j of an existing account", (linkedProviders, message) =>
  expect(resolveEmailAlreadyExistsMessage({ linkedProviders })).toBe(message),
);
