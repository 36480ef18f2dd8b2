// @vitest-environment jsdom
import type { Notification } from "@shared/teams/notifications";
import { afterEach, expect, it, vi } from "vitest";
import { installBridge } from "../testing/bridge";
import { NOTIFICATIONS_INVALIDATE_EVENT } from "./data-events";
import { dismissInviteNotifications, groupNotifications, resolveNotificationHref } from "./notifications";

afterEach(() => {
  vi.useRealTimers();
});

it.each([
  ["github_pr_merged", { taskId: "t 1" }, "/home/tasks/t%201"],
  ["github_pr_checks_failed", { taskId: "t 1", teamId: "team" }, "/home/teams/team?tab=work&section=tasks&task=t%201"],
  ["github_pr_merged", { taskId: "" }, null],
  ["github_pr_merged", {}, null],
  ["system", { taskId: "t1" }, null],
  ["team_deleted", {}, "/home/teams"],
] as const)("a notification %s with %o leads to %s", (type, metadata, href) =>
  expect(resolveNotificationHref({ type, metadata })).toBe(href),
);

it("separates today's notifications from earlier ones at local midnight", () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 10, 9) });
  const at = (...time: [number, number, number, number, number]) => ({ createdAt: new Date(...time).toISOString() });
  const midnight = at(2026, 2, 10, 0, 0);
  const before = at(2026, 2, 9, 23, 59);
  expect(groupNotifications([before, midnight])).toEqual({ today: [midnight], earlier: [before] });
});

const invitation = (id: string, inviteCode: string): Notification => ({
  id,
  type: "team_invite",
  title: "",
  body: "",
  readAt: null,
  createdAt: "2026-03-01T10:00:00.000Z",
  actionUrl: null,
  metadata: { inviteCode },
});

it("takes out the invitations of a used code, and says so when they are gone", async () => {
  const dismiss = vi.fn(async () => ({ message: "" }));
  const notifications = [invitation("1", "a7k2-mp9x"), invitation("2", "BBBBCCCC"), invitation("3", "A7K2MP9X")];
  installBridge({ notifications: { list: async () => ({ notifications, nextCursor: null }), dismiss } });
  const reload = vi.fn();
  window.addEventListener(NOTIFICATIONS_INVALIDATE_EVENT, reload);

  await dismissInviteNotifications("DDDDEEEE");
  expect(reload).not.toHaveBeenCalled();
  await dismissInviteNotifications("A7K2 MP9X");
  expect(dismiss.mock.calls).toEqual([["1"], ["3"]]);
  expect(reload).toHaveBeenCalledOnce();

  dismiss.mockRejectedValueOnce({ code: "NETWORK_ERROR", message: "" });
  await expect(dismissInviteNotifications("A7K2MP9X")).rejects.toMatchObject({ code: "NETWORK_ERROR" });
  expect(reload).toHaveBeenCalledOnce();
});
