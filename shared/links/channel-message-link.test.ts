import { expect, it } from "vitest";
import { isStandaloneChannelMessageLink, parseChannelMessageLink } from "./channel-message-link";

const page = "/home/teams/t?tab=voice&channel=c&message=m%201";

it.each([
  [`tarnivex://app${page}).`, "m 1"],
  [`https://any.test${page}#top`, "m 1"],
  ["/teams/t/channels/c/messages/m%201", "m%201"],
  ["https://any.test/teams/t/channels/c/messages/m(1)/more", "m(1)"],
  ["tarnivex://app/home/teams/t?channel=c", null],
  [`tarnivex://other${page}`, null],
  ["/home/teams/t", null],
  [`see https://any.test${page}`, null],
  [`https://any.test${page} and more`, null],
  ["", null],
])("finds the link to a channel's message in %j: %j", (text, messageId) =>
  expect(parseChannelMessageLink(text)?.messageId ?? null).toBe(messageId),
);

it("finds the route of a link to a message without changing the text around it", () => {
  const raw = `tarnivex://app${page}.`;
  expect(isStandaloneChannelMessageLink(` ${raw} `)).toEqual({
    teamId: "t",
    channelId: "c",
    messageId: "m 1",
    href: "/home/teams/t?tab=messages&channel=c&message=m+1",
    raw,
  });
});
