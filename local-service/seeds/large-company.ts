/*
 * Builds one business company from the top down: the root team, its people, the departments, the
 * teams with their tasks and projects, and last the approval requests. The order matters because
 * later steps use ids from earlier ones: teams hang under departments and take their members from
 * the list of people, and requests point at finished projects. The owner founds every team and
 * owns the tasks and projects, while the seeded people are members, assignees and requesters.
 */
import { projectHealthSchema } from "@shared/productivity/projects";
import { approvals } from "../domains/approvals";
import { projects } from "../domains/project-records";
import { foundTeam } from "../domains/team-founding";
import { newMember } from "../domains/team-members";
import type { Team } from "../domains/team-records";
import type { Service } from "../state";
import { seedManyMembers } from "./many-members";
import { seedManyTasks } from "./many-tasks";

/**
 * These counts depend on each other. Teams times PEOPLE_IN_A_TEAM has to fit into the seeded
 * people, or the last teams get too few members: here 60 × 10 = 600 of 1,999 join a team, and the
 * others belong to the company only.
 */
const SIZE = { members: 2000, departments: 12, teams: 60, projects: 300, tasks: 20_000, requests: 600 };
const PEOPLE_IN_A_TEAM = 10;
const HEALTHS = [...projectHealthSchema.options, null];

const counting = (count: number) => Array.from({ length: count }, (_, index) => index);

/** Creates a large company for measuring. All its approval requests are waiting for the owner. Returns its id. */
export function seedLargeCompany(service: Service, ownerId: string): string {
  const lifeContext = "business";
  const found = (draft: Partial<Team> & { name: string }, userIds: readonly string[] = []) => {
    const others = userIds.map((userId) => newMember(userId, "member"));
    return foundTeam(service, ownerId, { ...draft, lifeContext }, others).team;
  };
  const { id: rootTeamId } = found({ name: "Large company", workspaceKind: "company" });
  // The owner counts as one of the 2,000, so 1,999 are added.
  const people = seedManyMembers(service, rootTeamId, SIZE.members - 1).map(({ id }) => id);
  const departments = counting(SIZE.departments).map((index) =>
    found({ name: `Department ${index + 1}`, kind: "department", parentTeamId: rootTeamId }),
  );

  const made = counting(SIZE.teams).flatMap((index) => {
    const members = people.slice(index * PEOPLE_IN_A_TEAM, (index + 1) * PEOPLE_IN_A_TEAM);
    const team = found({ name: `Team ${index + 1}`, parentTeamId: departments[index % SIZE.departments]?.id }, members);
    const place = { owner: ownerId, team: team.id };
    for (const assigneeId of members) {
      // Rounded up per person: 20,000 / 60 / 10 is 33.3, so each gets 34 tasks and the total is
      // 20,400.
      const count = Math.ceil(SIZE.tasks / SIZE.teams / PEOPLE_IN_A_TEAM);
      seedManyTasks(service, place, count, { lifeContext, assigneeId });
    }
    const drafts = counting(SIZE.projects / SIZE.teams).map((position) => ({
      title: `Project ${index + 1}.${position + 1}`,
      health: HEALTHS[(index + position) % HEALTHS.length],
      status: "active",
      color: "#3b82f6",
      visibility: "public",
      memberAccess: "edit",
      lifeContext,
      position,
    }));
    return projects.insertMany(service, place, drafts);
  });

  const requests = counting(SIZE.requests).map((index) => {
    // The remainder wraps around the 300 projects, so each is the subject of two requests: numbers
    // 1 and 301 share the first.
    const { id, title, teamId } = made[index % made.length] ?? {};
    return {
      rootTeamId,
      title: `Request ${index + 1}`,
      requesterUserId: people[index],
      subjectKind: "project",
      subjectId: id,
      subject: { kind: "project", id, title, meta: null, teamId, deleted: false },
      approverUserIds: [ownerId],
      currentApproverIndex: 0,
      status: "pending",
    };
  });
  approvals.insertMany(service, { owner: ownerId, team: rootTeamId }, requests);
  return rootTeamId;
}
