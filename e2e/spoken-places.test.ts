import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import { A_TASK, openDesk } from "./client";
import { button, showRoute } from "./controls";
import { taskElement } from "./task-steps";

/** The texts that screen readers say by themselves, as the browser passes them on. */
async function readAnnouncements(page: Page): Promise<string[]> {
  const session = await page.context().newCDPSession(page);
  const { nodes } = await session.send("Accessibility.getFullAXTree");
  await session.detach();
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
