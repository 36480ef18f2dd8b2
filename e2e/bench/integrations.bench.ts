/*
 * Checks the integration pages in two ways. The first test stores large numbers of boards,
 * channels, labels and conflicts directly in the service, then measures typing, picking, resolving
 * and scrolling on the main thread. The second reads the service's log of requests and asserts how
 * often the client asks: for an overview, after a return to it, and after an import. Positions in
 * that log mark where each check begins, so they have to be taken before the action they judge.
 */
import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import { openDesk } from "../client";
import { showRoute } from "../controls";
import { press, showTeamIntegration } from "../integration-steps";
import { repeat, report, restMs, scroll } from "./step-report";
import { aimAt, TEAM } from "./task-steps";

const AT = "2026-01-05T08:00:00.000Z";
/**
 * These 100 lists and the 200 labels below make up the 300 rows of the mapping.
 */
const LISTS = Array.from({ length: 100 }, (_, index) => ({ id: `list-${index}`, name: `List ${index}` }));
const LABELS = Array.from({ length: 200 }, (_, index) => ({
  id: `label-${index}`,
  name: `Label ${index}`,
  color: null,
}));
const MAPPING = { lists: { "list-0": "todo" }, priority: null, category: null, dueDate: true, dueCompleteDone: true };
const READING = { title: "Card", status: "todo", dueDate: null, priority: null, category: null };

/**
 * Even rounds type a digit and odd rounds delete it, so "Board " becomes "Board 7" and then "Board
 * " again. The text never grows, and each round changes it.
 */
const typeKeys = (page: Page) => (round: number) => page.keyboard.press(round % 2 ? "Backspace" : "7");

it("stays quick among 1,000 boards, 2,000 channels, a mapping of 300 rows and 500 conflicts", async () => {
  const desk = await openDesk();
  const { email } = desk.user;
  const { page } = await desk.startSignedIn();
  const { service } = desk;
  const account = { memberId: "m", memberName: "maja", health: "active", connectedAt: AT };
  await service.add({ collection: "trello-accounts", email, record: account });
  const large = { id: "large", boardId: "large", name: "Large board", lists: LISTS, labels: LABELS };
  await service.add({ collection: "trello-boards", email, record: large });
  const board = { id: "board-{n}", boardId: "board-{n}", name: "Board {n}", lists: [], labels: [] };
  await service.addMany({ collection: "trello-boards", email, count: 1000, record: board });
  await service.addMany({
    collection: "slack-channels",
    email,
    count: 2000,
    record: { id: "C{n}", name: "channel-{n}", isPrivate: false, botIsMember: true },
  });

  // Takes over the fields of `board` but not its `id`, which is only a pattern for many records.
  // "disputed" is also the `sourceId` of the cards below, which ties them to this binding.
  const binding = { ...board, id: undefined, boardId: "disputed", name: "Disputed", lifeContext: "personal" };
  const { id: bindingId } = await service.add({
    collection: "trello-bindings",
    email,
    record: {
      ...binding,
      syncEnabled: true,
      direction: "two_way",
      conflictPolicy: "ask",
      mapping: MAPPING,
      linkedCount: 500,
      conflictCount: 500,
    },
  });
  // The pattern of `id` has to match `itemId` in the links, so that each link finds its card. The
  // title differs from the one in `READING`, which the link holds for both sides.
  const card = { id: "disputed-{n}", sourceId: "disputed", title: "Card {n}, moved", column: "list-0" };
  await service.addMany({ collection: "work-tool-items", email, count: 500, record: card });
  // One task is enough: all 500 links point to it, and each has a card of its own.
  const [task] = await service.owned({ collection: "tasks", email });
  const link = { bindingId, taskId: task?.id, itemId: "disputed-{n}", conflictSince: AT, item: READING, task: READING };
  await service.addMany({ collection: "work-tool-links", email, count: 500, record: link });

  await report("Integrations", page, async (measure) => {
    await showRoute(page, "/home/settings?panel=integrations&integration=trello");
    await press(page, "Add board");
    await page.getByLabel("Search boards").fill("Board ");
    await repeat((round) =>
      measure("a key in the search of 1,000 boards", {
        // The key is pressed only when `measure` calls `act`, after it has begun to watch the
        // list.
        act: () => typeKeys(page)(round),
        shows: 'ul[aria-label="Trello boards"]',
        restMs,
      }),
    );
    await page.getByLabel("Search boards").fill("Large");
    await page.getByText("Large board").click();
    await press(page, "Continue");
    const select = page.getByRole("combobox", { name: "Tarnivex status for list List 2", exact: true });
    // Opening the select isn't measured, only the pick. Round 0 picks "To do" and round 1 "Done",
    // so two picks in a row always differ and the text of the select can change.
    await repeat(async (round) => {
      await select.click();
      const option = page.getByRole("option", { name: round % 2 ? "Done" : "To do", exact: true });
      await measure("a pick in a mapping of 300 rows", {
        act: await aimAt(option),
        shows: '[aria-label="Tarnivex status for list List 2"]',
        restMs,
      });
    });
    await page.keyboard.press("Escape");
    await press(page, "Discard");

    await press(page, "Resolve conflicts for Disputed");
    await page.getByRole("article").first().waitFor();
    // Looks for the first button again in each round, because the conflict before it has been
    // resolved and has left the list.
    await repeat(async () =>
      measure("resolve one of 500 conflicts", {
        act: await aimAt(page.getByRole("button", { name: "Keep Tarnivex" }).first()),
        shows: 'ul[aria-label="Conflicts"]',
        restMs,
      }),
    );
    await scroll(page, measure, "scroll 490 conflicts", ".sync-conflict", 0);

    await showTeamIntegration(page, TEAM, "slack");
    await press(page, "Add Slack channel");
    await page.getByRole("combobox", { name: "Slack channel" }).click();
    await page.getByLabel("Filter options").fill("channel-");
    await repeat((round) =>
      measure("a key in the search of 2,000 channels", {
        act: () => typeKeys(page)(round),
        shows: ".app-select__list",
        restMs,
      }),
    );
  });
});

it("asks once for what an overview shows, and reads the tasks once after an import", async () => {
  const desk = await openDesk();
  const { email } = desk.user;
  const { page } = await desk.startSignedIn();
  // `from` is a position in the log, as `count` returns it. The query is kept, because the last
  // check needs it to tell the pages of one reading apart.
  const paths = async (from: number, part: string) =>
    (await desk.service.requests())
      .slice(from)
      .flatMap(({ path, query }) => (path.includes(part) ? [path + query] : []));
  const count = async () => (await desk.service.requests()).length;

  const before = await count();
  await showTeamIntegration(page, TEAM);
  await page.getByText("Harbour Cycles · 2 databases").waitFor();
  expect(await paths(before, "/integrations")).toHaveLength(10);
  await page.getByRole("link", { name: /^Slack/ }).click();
  await press(page, "Back to integrations");
  const again = await count();
  // After the way back, the overview has to show the same text without another request for the
  // integrations.
  await page.getByText("Harbour Cycles · 2 databases").waitFor();
  expect(await paths(again, "/integrations")).toEqual([]);

  const item = { sourceId: "1200200", title: "Supplier {n}", column: "1200301" };
  await desk.service.addMany({ collection: "work-tool-items", email, count: 1990, record: item });
  await showRoute(page, "/home/tasks");
  await page.locator(".tm-row").first().waitFor();
  // Taken once the task list is on the page, so the requests that loaded it don't count as caused
  // by the import.
  const quiet = await count();
  await page.evaluate(async () => {
    const { schema, suggestedMapping } = await window.asana.getProjectSchema(null, "1200200");
    const { workspaceGid, projectGid } = schema;
    if (suggestedMapping) {
      const binding = await window.asana.createBinding(null, { workspaceGid, projectGid, mapping: suggestedMapping });
      await window.asana.runImport(null, binding.id, { includeCompleted: true });
    }
  });
  await expect.poll(() => paths(quiet, "/tasks")).not.toEqual([]);
  // The first request has been seen by now. The pause leaves time for a second reading, which
  // would otherwise go unnoticed.
  await page.waitForTimeout(10_000);
  const pages = await paths(quiet, "/tasks");
  // A request with a cursor continues a reading, and one without it begins one. A reading in three
  // pages therefore counts once, however long the list is.
  expect(pages.filter((asked) => !asked.includes("cursor="))).toHaveLength(1);
});
