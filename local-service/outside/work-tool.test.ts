/*
 * Checks through API clients, against a running local service, how Trello cards are synced and
 * what happens to Notion databases on disconnecting. One service is started for all tests and the
 * cases change its data, so each has to leave the card and its task in a state from which the next
 * can start. A round edits both sides, syncs, compares, syncs again and resolves what is still
 * open.
 */
import { notionApi } from "@shared/api/notion";
import { trelloApi } from "@shared/api/trello";
import { afterAll, beforeAll, expect, it } from "vitest";
import { createApiClient } from "../../main/api/client";
import { tasks } from "../domains/task-records";
import { trelloBindings } from "../domains/trello";
import { findTeamNamed, JONAS, MAJA, SPRING_LAUNCH, TOMAS } from "../seeds/people";
import { type RunningService, startService } from "../server";
import { signedInAs } from "../testing";
import { toolLinks } from "./work-tool";
import { toolItems } from "./work-tool-items";

let running: RunningService;
let teamId: string;

beforeAll(async () => {
  running = await startService();
  teamId = findTeamNamed(running.service, "Workshop").id;
});
afterAll(() => running.stop());

const BRAKES = "card-brakes";

// A row names the direction, the policy and the side whose title is left. The last one ends as
// "Theirs" despite "ask", because import_only overrides the policy.
it.each([
  ["two_way", "newest_wins", "Ours"],
  ["two_way", "trello_wins", "Theirs"],
  ["two_way", "tarnivex_wins", "Ours"],
  ["two_way", "ask", "Ours"],
  ["import_only", "ask", "Theirs"],
] as const)(
  "with the sync settings %s and %s, a task that was changed on both sides ends as %s",
  async (direction, conflictPolicy, left) => {
    const { service } = running;
    const trello = createApiClient(trelloApi, signedInAs(running, JONAS));
    const [binding] = trelloBindings.all(service);
    const bindingId = binding?.record.id ?? "";
    await trello.updateBinding(teamId, bindingId, { direction, conflictPolicy });
    const link = toolLinks.all(service).find(({ record }) => record.itemId === BRAKES);
    const taskId = link?.record.taskId ?? "";
    // The settings are part of both titles, so that they differ from those of the round before.
    // The same text again wouldn't count as a change.
    const mark = `${direction} ${conflictPolicy}`;
    toolItems.changeById(service, BRAKES, { title: `Theirs, ${mark}` });
    // The pause makes the task's edit the later one, so newest_wins has to keep ours.
    await new Promise((resolve) => setTimeout(resolve, 5));
    tasks.changeById(service, taskId, { title: `Ours, ${mark}` });
    const { conflicts } = await trello.syncNow(teamId, bindingId);
    expect(tasks.find(service, taskId)?.record.title).toBe(`${left}, ${mark}`);
    // The demonstration already has a conflict.
    expect(conflicts).toBe(direction === "two_way" && conflictPolicy === "ask" ? 2 : 1);
    // The first sync remembers both sides even if the task won, so a second one finds nothing to
    // do.
    expect(await trello.syncNow(teamId, bindingId)).toMatchObject({ updated: 0, created: 0 });
    // A link with an open conflict is skipped by every sync, so the next round would fail if it
    // weren't resolved here. The demonstration's own conflict is left alone, as the expected
    // counts include it.
    for (const { linkId, taskId: disputed } of (await trello.listConflicts(teamId, bindingId)).conflicts) {
      if (disputed === taskId) {
        await trello.resolveConflict(teamId, linkId, "keep_tarnivex");
      }
    }
  },
);

it("disconnects a team's databases together with its account, but not for a mere member", async () => {
  const team = findTeamNamed(running.service, SPRING_LAUNCH).id;
  const member = createApiClient(notionApi, signedInAs(running, TOMAS));
  await expect(member.disconnect(team)).rejects.toMatchObject({ code: "FORBIDDEN" });
  const notion = createApiClient(notionApi, signedInAs(running, MAJA));
  // Both databases are still there, so the refused attempt before this has deleted nothing.
  expect((await notion.listBindings(team)).bindings).toHaveLength(2);
  await notion.disconnect(team);
  expect((await notion.listBindings(team)).bindings).toEqual([]);
});
