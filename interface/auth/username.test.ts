import { expect, it } from "vitest";
import { emailToUsername } from "./username";

it.each([
  ["maja.lind+work@harbour.com", /^maja_lind_work$/],
  [".abc.@harbour.com", /^abc$/],
  [`${"a".repeat(40)}@harbour.com`, /^a{32}$/],
  ["ml@harbour.com", /^user_[0-9a-z]{6}$/],
])("makes a username of %s", (email, username) => expect(emailToUsername(email)).toMatch(username));
