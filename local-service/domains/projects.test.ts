/*
 * Checks which project operations a person can carry out, for several combinations of person,
 * visibility and member access. Each case creates a new project as PRIYA, tries the operations one
 * after another as the person under test, and compares the names of those that succeeded with the
 * expected string. One running service is shared by the cases, so they work on separate projects.
 */
import { projectsApi } from "@shared/api/projects";
import { afterAll, beforeAll, expect, it } from "vitest";
import { createApiClient } from "../../main/api/client";
import { AIKO, findTeamNamed, JONAS, PRIYA, SPRING_LAUNCH, TOMAS } from "../seeds/people";
import { type RunningService, startService } from "../server";
import { signedInAs } from "../testing";
import { projects } from "./project-records";

let running: RunningService;

beforeAll(async () => {
  running = await startService();
});
afterAll(() => running.stop());

const as = (email: string) => createApiClient(projectsApi, signedInAs(running, email));

it.each([
  ["member", JONAS, "public", "view", ""],
  ["member", JONAS, "public", "edit", "rename share delete"],
  ["guest", AIKO, "public", "edit", ""],
  ["manager", TOMAS, "public", "view", "rename health post share delete"],
  ["manager", TOMAS, "private", "view", ""],
] as const)(
  "lets a %s (%s) do only what they may with a %s project (%s): %s",
  async (_, email, visibility, memberAccess, allowed) => {
    const teamId = findTeamNamed(running.service, SPRING_LAUNCH).id;
    const { id } = await as(PRIYA).createForTeam(teamId, {
      title: "Docks",
      color: "#6366f1",
      visibility,
      memberAccess,
    });
    const client = as(email);
    // The attempts run in this order, and the expected strings list names in it too. Sharing comes
    // after rename, health and post, because wider access could let those succeed, and delete is
    // last because the others need the project.
    const attempts = {
      rename: () => client.updateForTeam(teamId, id, { title: "Quays" }),
      health: () => client.updateHealth(id, { health: "at_risk" }),
      post: () => client.createStatusReport(id, { health: "on_hold", summary: "Waiting." }),
      share: () => client.updateForTeam(teamId, id, { visibility: "public", memberAccess: "edit" }),
      // Deleting a project that the user can't see also counts as done, so look whether it is gone.
      delete: async () => {
        await client.deleteForTeam(teamId, id, {});
        return projects.find(running.service, id) ? Promise.reject(new Error("Still there")) : undefined;
      },
    };
    const done: string[] = [];
    for (const [name, attempt] of Object.entries(attempts)) {
      // A refused attempt becomes a rejected outcome here instead of ending the test, so the
      // remaining attempts still run.
      const [outcome] = await Promise.allSettled([attempt()]);
      done.push(...(outcome.status === "fulfilled" ? [name] : []));
    }
    expect(done.join(" ")).toBe(allowed);
  },
);
