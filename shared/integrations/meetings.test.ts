import { expect, it } from "vitest";
import { isJoinableMeetingUrl, parseMeetingUrl, withHttpsScheme } from "./meetings";

it.each([
  [" HTTPS://meet.example.org/a ", true],
  ["https://intranet", true],
  ["https://example.org/@team?a=@", true],
  ["https://", false],
  ["https://me@example.org/", false],
  ["https://example.org/a b", false],
  ["https://example.org/a\\b", false],
  ["http://example.org/", false],
  ["javascript:alert(1)//https://example.org", false],
])("tells whether the meeting link %j may be opened", (url, joinable) =>
  expect(isJoinableMeetingUrl(url)).toBe(joinable),
);

it.each([
  ["https://Meet.Google.com/Abc-Def/", "https://meet.google.com/Abc-Def", "meet"],
  ["https://us02web.zoom.us:443/j/1?pwd=a/#x", "https://us02web.zoom.us/j/1?pwd=a", "zoom"],
  ["https://teams.live.com/meet/1", "https://teams.live.com/meet/1", "teams"],
  ["https://notzoom.us/j/1", "https://notzoom.us/j/1", "other"],
  ["https://facetime.apple.com/join#v=1&k=b/", "https://facetime.apple.com/join#v=1&k=b/", "other"],
  ["https://meet.example.org/a/#", "https://meet.example.org/a", "other"],
])("recognises the meeting service of the typed address %s", (typed, url, provider) =>
  expect(parseMeetingUrl(typed)).toEqual({ url, provider }),
);

it.each([
  "",
  "meet.google.com/abc",
  "http://meet.google.com/abc",
  "https://intranet/abc",
  "https://[::1]/abc",
  "https://me:secret@meet.google.com/abc",
  "https://meet.google.com/".padEnd(501, "a"),
  `https://meet.google.com/${"é".repeat(100)}`,
])("refuses %j as the address of a meeting", (typed) => expect(parseMeetingUrl(typed)).toBeNull());

it.each([
  [" example.org:8443/a ", "https://example.org:8443/a"],
  ["//example.org", "https://example.org"],
  ["http://example.org", "http://example.org"],
  ["MailTo:a@example.org", "MailTo:a@example.org"],
  ["  ", ""],
])("adds https to the typed meeting address %j if it has no scheme", (input, completed) =>
  expect(withHttpsScheme(input)).toBe(completed),
);
