/*
 * Tests the global search through the API client, signed in as MAJA, on one service that both
 * tests share. The first test inserts its own records to check the order of results. The second
 * relies on a seeded task with a linked item.
 */
import { searchApi } from "@shared/api/search";
import { afterAll, beforeAll, expect, it } from "vitest";
import { createApiClient } from "../../main/api/client";
import { findPerson, MAJA } from "../seeds/people";
import { TASK_WITH_CODE } from "../seeds/task-links";
import { type RunningService, startService } from "../server";
import { signedInAs } from "../testing";
import { notes } from "./notes";
import { tasks } from "./task-records";

let running: RunningService;
beforeAll(async () => {
  running = await startService();
});
afterAll(() => running.stop());

const search = async (q: string) =>
  (await createApiClient(searchApi, signedInAs(running, MAJA)).globalSearch({ q, limit: 3 })).results;

it("sorts search results by where the text was found, titles first, and leaves out archived ones", async () => {
  const { service } = running;
  const place = { owner: findPerson(service, MAJA).id, team: null };
  const own = { lifeContext: "personal", position: 0 };
  const task = { ...own, status: "todo", priority: "medium", milestone: false };
  // The weakest match is inserted first, so the expected order can't come from the order of
  // insertion.
  tasks.insertMany(service, place, [
    { ...task, title: "Oil it", description: "The zither" },
    { ...task, title: "Tune the zither" },
    { ...task, title: "Zither, sold", archivedAt: new Date().toISOString() },
  ]);
  notes.insert(service, place, { ...own, title: "Zither songs", bodyHtml: "", pinned: false });
  // The ranks are 0, 1 and 2: at the start of the title, later in it, and only in the description.
  // "Zither, sold" would also rank 0, and with the limit of 3 it would push out "Oil it" if
  // archived tasks were included.
  expect((await search("zither")).map(({ title }) => title)).toEqual(["Zither songs", "Tune the zither", "Oil it"]);
});

it("finds a task through the reference of a linked item", async () => {
  expect(await search("#41")).toMatchObject([{ title: TASK_WITH_CODE, matchedGithubLink: { number: 41 } }]);
});
