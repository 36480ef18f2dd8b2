import { goalsApi } from "@shared/api/goals";
import { afterAll, beforeAll, expect, it } from "vitest";
import { createApiClient } from "../../main/api/client";
import { findTeamNamed, JONAS, MAJA, SPRING_LAUNCH } from "../seeds/people";
import { type RunningService, startService } from "../server";
import { signedInAs } from "../testing";

let running: RunningService;

beforeAll(async () => {
  running = await startService();
});
afterAll(() => running.stop());

const as = (email: string) => createApiClient(goalsApi, signedInAs(running, email));

it("lets a member change a goal that is shared with them, but not one that everybody sees", async () => {
  const teamId = findTeamNamed(running.service, SPRING_LAUNCH).id;
  const { goals } = await as(JONAS).listByTeam(teamId);
  const rename = (visibility: string) =>
    as(JONAS).updateForTeam(teamId, goals.find((goal) => goal.visibility === visibility)?.id ?? "", { title: "Mine" });
  expect(await rename("restricted")).toMatchObject({ title: "Mine" });
  await expect(rename("public")).rejects.toMatchObject({ code: "FORBIDDEN" });
});

it("adds a new goal at the end, even after another was deleted", async () => {
  const maja = as(MAJA);
  const create = (title: string) => maja.create({ title, color: "#2563eb" });
  const [first, second] = [await create("First"), await create("Second")];
  await maja.delete(first.id);
  expect((await create("Third")).position).toBe(second.position + 1);
});
