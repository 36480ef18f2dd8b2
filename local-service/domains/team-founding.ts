import type { LifeContext } from "@shared/common/life-context";
import { newId } from "../ids";
import type { Service } from "../state";
import { newMember } from "./team-members";
import { tell } from "./team-people";
import { channels, roles, type StoredChannel, type StoredMember, type Team, teams } from "./team-records";

const NOTHING = {
  administrator: false,
  manageChannels: false,
  manageMembers: false,
  manageRoles: false,
  manageTeam: false,
};

const slugOf = (name: string): string =>
  name
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, "-")
    .replace(/^-|-$/g, "") || "team";

/** Creates a team with its owner, a first channel and the role "Everyone". */
export function foundTeam(
  service: Service,
  ownerId: string,
  draft: Partial<Team> & { name: string; lifeContext: LifeContext },
  others: readonly StoredMember[] = [],
): { team: Team; defaultChannel: StoredChannel } {
  const id = newId();
  const place = { owner: ownerId, team: id };
  const { createdAt } = draft;
  const founded = { createdAt, updatedAt: createdAt };
  const members = [
    newMember(ownerId, "owner", createdAt ? { joinedAt: createdAt } : {}),
    ...others.filter(({ userId }) => userId !== ownerId),
  ];
  const team = teams.insert(service, place, {
    slug: slugOf(draft.name),
    privacy: "private",
    joinPolicy: "open",
    ...founded,
    ...draft,
    id,
    members,
  });
  roles.insert(service, place, {
    name: "Everyone",
    color: "#64748b",
    position: 0,
    permissions: NOTHING,
    isEveryone: true,
    ...founded,
  });
  const defaultChannel = channels.insert(service, place, {
    name: "general",
    kind: "text",
    isDefault: true,
    position: 0,
    ...founded,
  });
  tell(service, members, { type: "teams.changed" });
  return { team, defaultChannel };
}
