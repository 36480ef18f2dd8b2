import { teamsApi } from "@shared/api/teams";
import { afterAll, beforeAll, expect, it } from "vitest";
import { createApiClient } from "../../main/api/client";
import { AIKO, findPerson, findTeamNamed, JONAS, MAJA, PRIYA, SPRING_LAUNCH, TOMAS } from "../seeds/people";
import { type RunningService, startService } from "../server";
import { signedInAs } from "../testing";

let running: RunningService;

beforeAll(async () => {
  running = await startService();
});
afterAll(() => running.stop());

const idOf = (email: string) => findPerson(running.service, email).id;
const teamId = (name = SPRING_LAUNCH) => findTeamNamed(running.service, name).id;

function as(email: string) {
  return createApiClient(teamsApi, signedInAs(running, email));
}

const refusal = (code: string) => expect.objectContaining({ code });

it("keeps a channel's unread messages by member and pages back through them", async () => {
  const [maja, priya] = [as(MAJA), as(PRIYA)];
  const team = teamId();
  const { id: channel } = await maja.createChannel(team, { name: "docks" });
  const unread = async (client: typeof maja) =>
    (await client.listChannels(team)).channels.find(({ id }) => id === channel)?.unreadCount;
  const ids: string[] = [];
  for (const text of ["a", "b", "c", "d"]) {
    ids.push((await maja.createChannelMessage(team, channel, { text })).id);
  }
  expect([await unread(maja), await unread(priya)]).toEqual([0, 4]);
  expect(await priya.markChannelMessageRead(team, channel, ids[2] ?? "")).toEqual({ readCount: 3 });
  expect(await priya.markChannelMessageRead(team, channel, ids[0] ?? "")).toEqual({ readCount: 0 });
  expect(await unread(priya)).toBe(1);

  const { messages } = await priya.listChannelMessages(team, channel, { limit: 2, before: ids[3] });
  expect(messages.map(({ text, readBy }) => [text, readBy?.length])).toEqual([
    ["b", 1],
    ["c", 1],
  ]);
});

it("shows a guest the granted channel only, and others nothing at all", async () => {
  const aiko = as(AIKO);
  const { channels } = await aiko.listChannels(teamId());
  expect(channels.map(({ name }) => name)).toEqual(["launch-plan"]);
  const general = (await as(MAJA).listChannels(teamId())).channels[0]?.id ?? "";
  await expect(aiko.listChannelMessages(teamId(), general)).rejects.toEqual(refusal("CHANNEL_NOT_FOUND"));
  await expect(aiko.listChannels(teamId("Front desk"))).rejects.toEqual(refusal("TEAM_NOT_FOUND"));
});

it("lets a code in as often as it says, and an address only its owner", async () => {
  const maja = as(MAJA);
  const team = teamId("Front desk");
  const { inviteCode: code = "" } = await maja.createInvitation(team, { maxUses: 1 });
  expect(await as(TOMAS).previewInvitation(code)).toMatchObject({ teamName: "Front desk", isExhausted: false });
  await as(TOMAS).acceptInvitation({ code: `${code.slice(0, 4)}-${code.slice(4).toLowerCase()}` });
  await expect(as(JONAS).acceptInvitation({ code })).rejects.toEqual(refusal("INVITE_EXHAUSTED"));

  await maja.createInvitation(team, { userId: idOf(JONAS) });
  const sent = running.service.mails.at(-1)?.token ?? "";
  await expect(as(AIKO).acceptInvitation({ code: sent })).rejects.toEqual(refusal("INVITE_EMAIL_MISMATCH"));
  expect((await as(JONAS).acceptInvitation({ code: sent })).team.callerRole).toBe("member");
});

it("never leaves a team without an owner", async () => {
  const [maja, priya] = [as(MAJA), as(PRIYA)];
  const below = teamId("Opening weekend");
  await expect(maja.removeMember(below, idOf(MAJA))).rejects.toEqual(refusal("LAST_OWNER"));
  await maja.transferOwnership(below, { newOwnerId: idOf(PRIYA) });
  await expect(priya.updateMember(below, idOf(PRIYA), { role: "member" })).rejects.toEqual(
    refusal("INSUFFICIENT_ROLE"),
  );
  await maja.removeMember(below, idOf(MAJA));

  await expect(priya.appointOwner(below, { userId: idOf(PRIYA) })).rejects.toEqual(refusal("APPOINTMENT_FORBIDDEN"));
  await maja.appointOwner(below, { userId: idOf(JONAS) });
  const roles = (await maja.listMembers(below)).members.map(({ user, role }) => [user?.username, role]);
  expect(roles).toEqual([
    ["priya", "admin"],
    ["jonas", "owner"],
  ]);
});
