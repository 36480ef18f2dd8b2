import { askToJoin, newInviteCode } from "../domains/team-admission";
import { foundTeam } from "../domains/team-founding";
import { newMember } from "../domains/team-members";
import { setMembers } from "../domains/team-people";
import {
  channels,
  invitations,
  joinRequests,
  messages,
  readMarks,
  roles,
  type StoredMember,
  sprints,
} from "../domains/team-records";
import { mentionsIn } from "../mentions";
import type { Service } from "../state";
import { inDays, pastDay } from "./days";
import { AIKO, findPerson, findTeamNamed, MAJA, SPRING_LAUNCH, TOMAS } from "./people";
import { CHANNELS, INVITATIONS, JOIN_REQUESTS, type SeedChannel, type SeedMessage, TEAMS } from "./team-content";

const FOUNDED = pastDay(-120, "10:00");

const idOf = (service: Service, email: string) => findPerson(service, email).id;

const placeOf = (service: Service, email: string, team = SPRING_LAUNCH) => ({
  owner: idOf(service, email),
  team: findTeamNamed(service, team).id,
});

const mate = (service: Service, email: string, more: Partial<StoredMember> = {}) =>
  newMember(idOf(service, email), "member", { joinedAt: FOUNDED, ...more });

function enter(service: Service, member: StoredMember): void {
  const team = findTeamNamed(service, SPRING_LAUNCH);
  setMembers(service, team, [...team.members, member]);
}

function plantMessage(service: Service, channelId: string, seed: SeedMessage, answered: string | undefined): string {
  const place = placeOf(service, seed.by);
  const createdAt = pastDay(...seed.at);
  const reactions = (seed.reactions ?? []).flatMap(([emoji, ...people]) =>
    people.map((email) => ({ emoji, userId: idOf(service, email), createdAt })),
  );
  const message = messages.insert(service, place, {
    channelId,
    authorId: place.owner,
    text: seed.text,
    createdAt,
    reactions,
    mentions: mentionsIn(service, place.team, seed.text),
    replyToMessageId: answered,
    editedAt: seed.edited && createdAt,
    pinnedAt: seed.pinned && createdAt,
  });
  return message.id;
}

function plantChannel(service: Service, { messages: posts = [], read = 0, ...seed }: SeedChannel, position: number) {
  const place = placeOf(service, MAJA);
  const known = channels.all(service).find(({ team, record }) => team === place.team && record.name === seed.name);
  const draft = { kind: "text", ...seed, position, isDefault: false, createdAt: FOUNDED };
  const channel = known?.record ?? channels.insert(service, place, draft);
  const ids: string[] = [];
  for (const post of posts) {
    ids.push(plantMessage(service, channel.id, post, ids[post.answers ?? -1]));
  }
  if (read > 0) {
    const mark = { channelId: channel.id, messageId: ids[read - 1], readAt: pastDay(0, "09:30") };
    readMarks.insert(service, place, mark);
  }
  return channel;
}

export function seedTeams(service: Service): void {
  for (const [index, { in: parent, by, others = [], roles: roleOf, ...team }] of TEAMS.entries()) {
    const parentTeamId = parent ? findTeamNamed(service, parent).id : null;
    const members = others.map((email) => mate(service, email, { role: roleOf?.[email] ?? "member" }));
    const times = { createdAt: FOUNDED, updatedAt: pastDay(-1 - 2 * index, "15:20") };
    foundTeam(service, idOf(service, by), { ...team, parentTeamId, ...times }, members);
  }

  const { id: mechanic } = roles.insert(service, placeOf(service, MAJA), {
    name: "Mechanic",
    color: "#d97706",
    position: 1,
    permissions: { manageChannels: false, manageMembers: false, manageRoles: false, manageTeam: false },
    isEveryone: false,
  });
  enter(service, mate(service, TOMAS, { role: "manager", customRoleIds: [mechanic] }));
  const planted = CHANNELS.map((channel, position) => plantChannel(service, channel, position));
  const channelIds = planted.filter(({ name }) => name === "launch-plan").map(({ id }) => id);
  const guestGrants = { channelIds, taskIds: [], projectIds: [], channelAccess: "upload" as const };
  enter(service, mate(service, AIKO, { role: "guest", guestGrants }));
  sprints.insert(service, placeOf(service, MAJA), { endsAt: inDays(9, "17:00") });

  for (const { by, team, message } of JOIN_REQUESTS) {
    const request = askToJoin(service, findPerson(service, by), findTeamNamed(service, team).id, message);
    joinRequests.changeById(service, request.id, { createdAt: pastDay(-1, "13:10") });
  }
  for (const { by, team, email = null, maxUses = 1 } of INVITATIONS) {
    invitations.insert(service, placeOf(service, by, team), {
      email,
      role: "member",
      inviteCode: newInviteCode(),
      status: "pending",
      expiresAt: inDays(1),
      maxUses,
      useCount: 0,
      invitedById: idOf(service, by),
    });
  }
}
