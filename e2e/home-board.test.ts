import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import { addNora, openDesk } from "./client";
import { button, currentRoute, settle, showRoute } from "./controls";

const widget = (page: Page, name: string) => page.locator(`.home-widget[aria-label="${name}"]`);
const titles = (page: Page) => page.locator(".home-widget__head h2").allTextContents();

const storageKey = (page: Page) =>
  page.evaluate(async () => `tarnivex:dashboard-layout:combined:user:${(await window.auth.me()).id}`);
const storedText = async (page: Page) => page.evaluate((key) => localStorage.getItem(key), await storageKey(page));

/** The widget's position and width on screen, in columns of the board. */
const placeOf = (page: Page, name: string) =>
  widget(page, name).evaluate((element) => {
    const [own, board] = [element, element.closest(".home-board")].map((box) => box?.getBoundingClientRect());
    const columns = (pixels: number) => Math.round((pixels * 24) / ((board?.width ?? 0) + 16));
    return { x: columns((own?.left ?? 0) - (board?.left ?? 0)), w: columns((own?.width ?? 0) + 16) };
  });

async function dragBy(page: Page, box: { x: number; y: number } | null, dx: number, dy: number) {
  const [x, y] = [(box?.x ?? 0) + 8, (box?.y ?? 0) + 8];
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x + dx, y + dy, { steps: 8 });
  await page.mouse.up();
  await settle(page);
}

async function choose(page: Page, title: string, item: string) {
  await button(page, `${title} options`).click();
  await page
    .getByRole("menu", { name: `${title} options` })
    .getByText(item)
    .click();
}

it("keeps an arranged board over a restart, for its own account only", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await page.getByRole("link", { name: "Today", exact: true }).click();
  await button(page, "Widgets").click();
  await button(page, "Edit layout").click();
  await button(page, /^Move Upcoming/).waitFor();
  expect(await storedText(page)).toBeNull();

  await dragBy(page, await widget(page, "Upcoming").getByRole("heading").boundingBox(), -600, 0);
  await choose(page, "Tasks", "Full width");
  await choose(page, "Progress", "Remove from Home");
  await page.getByText("Progress removed from Home").waitFor();

  await page.reload();
  await widget(page, "Upcoming").waitFor();
  expect(await placeOf(page, "Upcoming")).toEqual({ x: 0, w: 12 });
  expect(await placeOf(page, "Tasks")).toEqual({ x: 0, w: 24 });
  expect(await titles(page)).not.toContain("Progress");

  await addNora(page);
  await showRoute(page, "/home?view=widgets");
  await widget(page, "Progress").waitFor();
  expect((await titles(page)).slice(1)).toEqual(["Tasks", "Upcoming", "Progress", "Teams"]);
});

it("shows an old layout without writing it, then changes it by keys, corner, menu and library", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  const old = JSON.stringify({ version: 4, hidden: [], layout: [{ id: "upcoming", x: 12, y: 5, w: 12, h: 6 }] });
  await page.evaluate(({ key, text }) => localStorage.setItem(key, text), { key: await storageKey(page), text: old });
  const task = await page.evaluate(async () => {
    const { id: projectId } = await window.projects.create({
      title: "Shed",
      color: "#2563eb",
      lifeContext: "personal",
    });
    return window.tasks.create({ title: "Paint the door", lifeContext: "personal", projectId });
  });
  await showRoute(page, "/home?view=widgets&edit=1");
  expect(await placeOf(page, "Upcoming")).toEqual({ x: 12, w: 12 });
  expect(await storedText(page)).toBe(old);

  await button(page, /^Move Upcoming/).focus();
  for (const key of ["ArrowLeft", "ArrowLeft", "Shift+ArrowLeft"]) {
    await page.keyboard.press(key);
  }
  await expect.poll(() => placeOf(page, "Upcoming")).toEqual({ x: 10, w: 11 });
  await settle(page);
  await dragBy(page, await page.locator(".react-resizable-handle").boundingBox(), 300, 80);
  expect(JSON.parse((await storedText(page)) ?? "")).toMatchObject({ version: 6, layout: [{ x: 10, w: 14, h: 8 }] });

  await widget(page, "Upcoming").getByRole("heading").click({ button: "right" });
  await page.getByRole("menuitem", { name: "Remove from Home" }).click();
  await page.getByText("No widgets on Home").waitFor();
  await button(page, "Undo").click();
  await widget(page, "Upcoming").waitFor();

  await button(page, "Add widget").click();
  await button(page, /^Habits Check off/).click();
  await button(page, /^Habits .* On Home$/).waitFor();
  await button(page, /^Shed/).click();
  await button(page, /^Shed Open tasks/).waitFor({ state: "detached" });
  await page.keyboard.press("Escape");
  await button(page, "Mark Read 20 pages done").click();
  await button(page, "Mark Read 20 pages not done").waitFor();
  await widget(page, "Shed").getByText(task.title).click();
  await expect.poll(() => currentRoute(page)).toContain(`/home/tasks/${task.id}`);
});
