import { expect, it, vi } from "vitest";
import { aMessage } from "../../testing/messages";
import { buildTimelineRows, resolveReadReceiptAnchor } from "./rows";

const at = (time: string) => ({ createdAt: new Date(`2026-03-${time}`).toISOString() });
const PLAIN = { hasOlderMessages: false, firstUnreadMessageId: null, announcementChannel: false, timeZone: "" };

it.each([
  ["five minutes later", at("05T23:55:00"), {}, "line"],
  ["a moment more", at("05T23:55:00.001"), {}, "header"],
  ["by somebody else", { ...at("05T23:51:00"), authorId: "jonas" }, {}, "header"],
  ["on the next day", at("06T00:00:00"), {}, "day header"],
  ["as the first unread one", at("05T23:51:00"), { firstUnreadMessageId: "next" }, "new line"],
  ["among announcements", at("05T23:51:00"), { announcementChannel: true }, "header"],
])("a message %s", (_, next, options, expected) => {
  const [, row] = buildTimelineRows([aMessage("first", at("05T23:50:00")), aMessage("next", next)], {
    ...PLAIN,
    ...options,
  });
  const drawn = [row?.isFirstUnread && "new", row?.startsDay && "day", row?.startsGroup ? "header" : "line"];
  expect(drawn.filter(Boolean).join(" ")).toBe(expected);
});

it("separates the same messages at another place in another time zone", () => {
  const messages = ["2026-03-05T14:00:00Z", "2026-03-05T16:00:00Z", "2026-03-06T01:00:00Z"].map((createdAt) =>
    aMessage(createdAt, { createdAt }),
  );
  const startsIn = (timeZone: string) => {
    vi.stubEnv("TZ", timeZone);
    return buildTimelineRows(messages, { ...PLAIN, timeZone }).map(({ startsDay }) => startsDay);
  };
  expect(startsIn("UTC")).toEqual([false, false, true]);
  expect(startsIn("Asia/Tokyo")).toEqual([false, true, false]);
  vi.unstubAllEnvs();
});

it("puts the receipt under the newest own message that somebody else has read", () => {
  const readBy = (...userIds: string[]) => userIds.map((userId) => ({ userId, readAt: "" }));
  const messages = [
    aMessage("read", { authorId: "maja", readBy: readBy("maja", "priya") }),
    aMessage("unread", { authorId: "maja", readBy: readBy("maja") }),
    aMessage("another's", { readBy: readBy("jonas") }),
  ];
  expect(resolveReadReceiptAnchor(messages, "maja", 2)).toEqual({
    messageId: "read",
    readerIds: ["priya"],
    allSeen: false,
  });
  expect(resolveReadReceiptAnchor(messages, "maja", 1)?.allSeen).toBe(true);
  expect(resolveReadReceiptAnchor(messages, "maja", 0)).toBeNull();
});
