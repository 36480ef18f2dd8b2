import { writeFileSync } from "node:fs";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import { buildFolder } from "../scripts/build.mjs";
import { A_TASK, openDesk } from "./client";
import { button, showRoute } from "./controls";
import { taskElement } from "./task-steps";

/** What the browser passes on to screen readers. */
async function readTree(page: Page) {
  const session = await page.context().newCDPSession(page);
  const { nodes } = await session.send("Accessibility.getFullAXTree");
  await session.detach();
  return nodes;
}

const readOptions = async (page: Page) =>
  (await readTree(page)).filter(({ role }) => role?.value === "option").map(({ name }) => name?.value);

/** The texts that screen readers say by themselves. */
async function readAnnouncements(page: Page): Promise<string[]> {
  const nodes = await readTree(page);
  const textOf = (id: string): string => {
    const node = nodes.find(({ nodeId }) => nodeId === id);
    return node?.role?.value === "StaticText" ? String(node.name?.value) : (node?.childIds ?? []).map(textOf).join("");
  };
  return nodes
    .filter(({ properties = [] }) => properties.some(({ name, value }) => name === "live" && value.value === "polite"))
    .flatMap(({ childIds = [] }) => childIds.map(textOf));
}

it("says where a task, a widget and a timeline's bar are after each move by keyboard", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  const hear = (text: string | RegExp) =>
    expect.poll(() => readAnnouncements(page)).toContainEqual(expect.stringMatching(text));

  await taskElement(page, A_TASK)
    .getByRole("button", { name: /press up and down arrows/ })
    .focus();
  await page.keyboard.press("ArrowDown");
  await hear(new RegExp(`^${A_TASK}, 2 of \\d+$`));
  await page.keyboard.press("ArrowUp");
  await hear(new RegExp(`^${A_TASK}, 1 of \\d+$`));

  await showRoute(page, "/home/tasks?view=timeline");
  const bar = page.locator(".day-chart__track").getByRole("button", { name: A_TASK });
  const description = await bar.getAttribute("aria-description");
  await bar.focus();
  await page.keyboard.press("ArrowRight");
  await hear(new RegExp(`^${A_TASK}, \\w{3} \\d+`));
  expect(await bar.getAttribute("aria-description")).not.toBe(description);

  await showRoute(page, "/home?view=widgets");
  await button(page, "Edit layout").click();
  await button(page, /^Move Upcoming/).focus();
  await page.keyboard.press("ArrowLeft");
  await hear(/^Upcoming, column 12, row \d+$/);
  await page.keyboard.press("Shift+ArrowLeft");
  await hear(/^Upcoming, width 11, height \d+$/);
});

it("lets VoiceOver read the lists that open in a dialog on a Mac", async () => {
  const desk = await openDesk();
  // On a Mac, Chromium removes what is beside a modal dialog. Elsewhere, this has to be switched on.
  const main = join(desk.folder, "main.cjs");
  const client = JSON.stringify(join(buildFolder(), "main/main.cjs"));
  writeFileSync(
    main,
    `require("electron").app.commandLine.appendSwitch("blink-settings", "ariaModalPrunesAXTree=true"); require(${client})`,
  );
  const { page } = await desk.startSignedIn({ main, env: { TARNIVEX_SHELL_PLATFORM: "darwin" } });
  // Chromium only notes which dialog has the focus while a screen reader is running.
  const reader = await page.context().newCDPSession(page);
  await reader.send("Accessibility.enable");
  await reader.send("Accessibility.getFullAXTree");
  await button(page, "New task").first().click();
  await page.getByRole("dialog", { name: "New task" }).getByRole("combobox", { name: "Priority" }).click();
  await expect.poll(() => readOptions(page)).toEqual(["Low", "Medium", "High", "Urgent"]);
});
