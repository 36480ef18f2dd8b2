import { seedPresence } from "../domains/team-presence";
import { channels, roles } from "../domains/team-records";
import type { Service } from "../state";
import { pastDay } from "./days";
import { findPerson, findTeamNamed, JONAS, MAJA, PRIYA, SPRING_LAUNCH, TOMAS } from "./people";

/** Adds a voice room, and shows some people as online. */
export function seedVoice(service: Service): void {
  const { id: team } = findTeamNamed(service, SPRING_LAUNCH);
  const ofTeam = channels.all(service).filter((row) => row.team === team);
  const standup = ofTeam.find(({ record }) => record.name === "standup");
  if (standup) {
    channels.change(service, standup, { topic: "Ten minutes, every weekday at ten" });
  }

  const everyone = roles.all(service).filter((row) => row.team === team && row.record.isEveryone);
  channels.insert(
    service,
    { owner: findPerson(service, MAJA).id, team },
    {
      name: "leads",
      kind: "voice",
      isDefault: false,
      createdAt: pastDay(-60, "10:00"),
      position: ofTeam.length,
      permissionOverwrites: everyone.map(({ record }) => ({ roleId: record.id, allow: [], deny: ["connectVoice"] })),
    },
  );

  seedPresence(service, findPerson(service, PRIYA).id, "online");
  seedPresence(service, findPerson(service, JONAS).id, "online");
  seedPresence(service, findPerson(service, TOMAS).id, "away");
}
