import { emptyTeamGuestGrants } from "@shared/teams/members";
import { projects } from "../domains/project-records";
import { newInviteCode } from "../domains/team-admission";
import { foundTeam } from "../domains/team-founding";
import { changeMember, findJoinRequest, newMember } from "../domains/team-members";
import { announceInvitation, announceJoinRequest } from "../domains/team-notices";
import { channels, invitations, roles, type StoredMember, teams } from "../domains/team-records";
import type { Service } from "../state";
import { inDays, pastDay } from "./days";
import { AIKO, findPerson, findTeamNamed, JONAS, MAJA, PRIYA, SPRING_LAUNCH, TOMAS } from "./people";
import { findTaskNamed } from "./tasks";

const PUBLIC_TEAMS = [
  {
    by: TOMAS,
    others: [PRIYA],
    name: "Winter swimmers",
    lifeContext: "personal",
    category: "community",
    description: "Saturdays at eight, from the old ferry steps.",
  },
  {
    by: AIKO,
    others: [JONAS, TOMAS],
    name: "Frame builders",
    lifeContext: "business",
    category: "engineering",
    description: "Steel, jigs and who has a lathe to spare.",
  },
  { by: PRIYA, others: [], name: "Harbour book club", lifeContext: "personal", category: "other", description: null },
] as const;

const idOf = (service: Service, email: string) => findPerson(service, email).id;

const amend = (service: Service, team: string, email: string, changes: Partial<StoredMember>) =>
  changeMember(service, findTeamNamed(service, team), idOf(service, email), changes);

/** Adds what has happened in the teams since they were created: roles, guests, invitations and requests. */
export function seedTeamLife(service: Service): void {
  furnishSpringLaunch(service);
  grantGuests(service);
  announceWhatWaits(service);

  const { id: parentTeamId } = findTeamNamed(service, SPRING_LAUNCH);
  const maja = idOf(service, MAJA);
  foundTeam(service, idOf(service, JONAS), { name: "Dock crew", lifeContext: "business", parentTeamId }, [
    newMember(maja, "admin"),
    newMember(idOf(service, TOMAS), "member"),
  ]);
  amend(service, "Dock crew", JONAS, { appointedByUserId: maja, appointedFromTeamId: parentTeamId });

  for (const { by, others, ...team } of PUBLIC_TEAMS) {
    const members = others.map((email) => newMember(idOf(service, email), "member"));
    foundTeam(service, idOf(service, by), { ...team, privacy: "public", createdAt: pastDay(-60, "18:00") }, members);
  }
}

function furnishSpringLaunch(service: Service): void {
  const { id: team } = findTeamNamed(service, SPRING_LAUNCH);
  const place = { owner: idOf(service, MAJA), team };
  teams.changeById(service, team, { description: "Five docks and sixty bikes, open by the end of the month." });
  amend(service, SPRING_LAUNCH, JONAS, { joinedAt: pastDay(-170, "14:00") });
  amend(service, SPRING_LAUNCH, AIKO, { joinedAt: pastDay(-12, "10:00") });

  roles.insert(service, place, {
    name: "Organiser",
    color: "#7c3aed",
    position: 2,
    permissions: { manageChannels: true, manageMembers: false, manageRoles: false, manageTeam: false },
    defaultChannelGrants: { allow: ["manageMessages", "mentionEveryone"], deny: [] },
    isEveryone: false,
  });
  const mechanics = roles.all(service).filter((row) => row.team === team && row.record.name === "Mechanic");
  const customRoleIds = mechanics.map(({ record }) => record.id);
  for (const row of channels.all(service).filter((row) => row.team === team && row.record.name === "workshop-floor")) {
    const permissionOverwrites = customRoleIds.map((roleId) => ({ roleId, allow: ["manageMessages"], deny: [] }));
    channels.change(service, row, { permissionOverwrites });
  }
  invitations.insert(service, place, {
    email: null,
    role: "member",
    customRoleIds,
    inviteCode: newInviteCode(),
    status: "pending",
    expiresAt: inDays(1, "12:00"),
    maxUses: 25,
    useCount: 3,
    invitedById: place.owner,
  });
}

function grantGuests(service: Service): void {
  const orders = findTeamNamed(service, "Cargo Parts orders");
  const channelIds = channels.all(service).flatMap(({ team, record }) => (team === orders.id ? record.id : []));
  amend(service, orders.name, MAJA, { guestGrants: { ...emptyTeamGuestGrants("comment"), channelIds } });

  const launch = findTeamNamed(service, SPRING_LAUNCH);
  const granted = launch.members.find(({ userId }) => userId === idOf(service, AIKO))?.guestGrants;
  const taskIds = [findTaskNamed(service, "Test the rental app on the quay").id];
  const projectIds = projects
    .all(service)
    .flatMap(({ team, record }) => (team === launch.id && record.title === "Opening weekend" ? record.id : []));
  amend(service, SPRING_LAUNCH, AIKO, { guestGrants: granted && { ...granted, taskIds, projectIds } });
}

function announceWhatWaits(service: Service): void {
  const runners = findTeamNamed(service, "Quay runners");
  for (const { record } of invitations.all(service).filter(({ team }) => team === runners.id)) {
    announceInvitation(service, runners, { ...record, createdAt: pastDay(-1, "18:10") });
  }
  const frontDesk = findTeamNamed(service, "Front desk");
  const request = findJoinRequest(service, frontDesk, idOf(service, JONAS))?.record;
  if (request) {
    announceJoinRequest(service, frontDesk, { ...request, createdAt: pastDay(-1, "15:30") });
  }
}
