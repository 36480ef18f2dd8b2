import { teamsApi } from "@shared/api/teams";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { createApiClient } from "../../main/api/client";
import { findPerson, findTeamNamed, JONAS, MAJA, PRIYA, SPRING_LAUNCH, TOMAS } from "../seeds/people";
import { type RunningService, startService } from "../server";
import { signedInAs } from "../testing";
import { notifications } from "./notifications";
import { calls, channels } from "./team-records";

let running: RunningService;
let team: string;

beforeEach(async () => {
  running = await startService();
  team = findTeamNamed(running.service, SPRING_LAUNCH).id;
});
afterEach(() => {
  vi.useRealTimers();
  running.stop();
});

const as = (email: string) => createApiClient(teamsApi, signedInAs(running, email));
const room = (name: string) =>
  channels.all(running.service).find(({ record }) => record.name === name)?.record.id ?? "";
const told = () =>
  notifications.all(running.service).flatMap(({ owner, record }) => (record.type === "call_started" ? owner : []));

async function isAdmitted({ url, token }: { url: string; token: string }): Promise<boolean> {
  return (await fetch(`${url}/rtc/validate?access_token=${token}`)).ok;
}

it("lets only people who have joined into a call's room, and ends the call when the last one leaves", async () => {
  const before = told().length;
  const started = await as(MAJA).startCall(team, room("standup"), { mode: "voice" });
  const others = [PRIYA, JONAS, TOMAS].map((email) => findPerson(running.service, email).id);
  expect(told().slice(before).sort()).toEqual(others.sort());

  const joined = await as(PRIYA).joinCall(team, started.call.id);
  expect(joined.participants?.map(({ displayName }) => displayName)).toEqual(["Maja Lindqvist", "Priya Nair"]);
  await as(MAJA).leaveCall(team, started.call.id);
  const tickets = [started.livekit, joined.livekit, { ...joined.livekit, token: "guessed" }];
  expect(await Promise.all(tickets.map(isAdmitted))).toEqual([false, true, false]);

  await as(PRIYA).leaveCall(team, started.call.id);
  expect((await as(MAJA).listActiveCalls(team)).calls).toEqual([]);
  expect(await isAdmitted(joined.livekit)).toBe(false);
});

it("refuses somebody who may see a voice room but not join it", async () => {
  const { call } = await as(MAJA).startCall(team, room("leads"), { mode: "voice" });
  expect((await as(PRIYA).listActiveCalls(team)).calls).toEqual([call]);
  await expect(as(PRIYA).joinCall(team, call.id)).rejects.toMatchObject({ code: "CHANNEL_PERMISSION_DENIED" });
});

it("removes somebody from a call who never connected to its room", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"], shouldAdvanceTime: true });
  const { call } = await as(MAJA).startCall(team, room("standup"), { mode: "voice" });
  vi.advanceTimersByTime(20_000);
  expect(calls.find(running.service, call.id)?.record).toMatchObject({
    status: "ended",
    participants: [{ leftAt: expect.any(String) }],
  });
});

it("removes people from a call when they are removed from the team, and ends the call of a deleted channel", async () => {
  const { call } = await as(MAJA).startCall(team, room("standup"), { mode: "voice" });
  const joined = await as(PRIYA).joinCall(team, call.id);
  await as(MAJA).removeMember(team, findPerson(running.service, PRIYA).id);
  expect(await isAdmitted(joined.livekit)).toBe(false);
  expect((await as(MAJA).listActiveCalls(team)).calls).toHaveLength(1);
  await as(MAJA).deleteChannel(team, room("standup"));
  expect(calls.find(running.service, call.id)?.record.status).toBe("ended");
});
