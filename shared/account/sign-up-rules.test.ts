import { expect, it } from "vitest";
import { passwordRuleChecks, resolvePasswordRulesError, resolveSignupEmailFieldError } from "./sign-up-rules";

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
  ["t.e.s.t+shop@harbour.com", null],
  [" Maja@Harbour.com ", null],
])("checks the sign-up address %j: %j", (email, message) => expect(resolveSignupEmailFieldError(email)).toBe(message));

it.each([
  ["harbour", false],
  ["harbours", false],
  ["harbour1", true],
  ["harbör åå", true],
])("lets the password %j pass: %s", (password, passes) =>
  expect(resolvePasswordRulesError(password) === null).toBe(passes),
);

it.each([
  ["passwor", []],
  ["password", ["length"]],
  ["passwor1", ["length", "numberOrSymbol"]],
])("shows which rules the password %j meets: %j", (password, met) =>
  expect(passwordRuleChecks(password).flatMap((rule) => (rule.met ? [rule.id] : []))).toEqual(met),
);
