import { expect, it } from "vitest";
import { canEndTeamCall, isCallActive, type TeamCall } from "./calls";

const call: TeamCall = {
  id: "call",
  teamId: "team",
  channelId: "channel",
  status: "active",
  mode: "voice",
  startedByUserId: "ada",
  startedAt: "2026-03-12T08:00:00Z",
  endedAt: null,
};

it.each([
  ["guest", "ada", true],
  ["member", "bob", false],
  ["manager", "bob", true],
  ["owner", "bob", true],
] as const)("lets a %s called %s end the call that ada started: %s", (role, userId, allowed) => {
  expect(canEndTeamCall(role, call, userId)).toBe(allowed);
});

it("treats a call as over if it has ended or has an end time", () => {
  expect(isCallActive(call)).toBe(true);
  expect(isCallActive({ ...call, status: "ended" })).toBe(false);
  expect(isCallActive({ ...call, endedAt: "2026-03-12T09:00:00Z" })).toBe(false);
});
