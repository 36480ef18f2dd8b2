/*
 * Drags the first row of a sortable list below the third with raw mouse events, then checks the
 * new order and that the floating card has gone.
 */
import { expect, it } from "vitest";
import { openDesk } from "./client";
import { showRoute } from "./controls";

it("takes a row to where it was dragged, by its grip and however hastily it was let go", async () => {
  const desk = await openDesk();
  const { page } = await desk.start();
  await page.locator("#boot-splash").waitFor({ state: "detached" });
  await showRoute(page, "/controls/lists");
  const rows = page.locator(".sortable-grip-list > li");
  const placeOf = async (index: number) => {
    // A row at y 100 with height 40 gives upper 110 and lower 130, a quarter in from either edge.
    const { x, y, height } = (await rows.nth(index).boundingBox()) ?? { x: 0, y: 0, height: 0 };
    return { x: x + 20, upper: y + height * 0.25, lower: y + height * 0.75 };
  };
  await rows.first().waitFor();
  const before = await rows.allTextContents();

  const first = await placeOf(0);
  const third = await placeOf(2);
  await page.mouse.move(first.x, first.upper);
  await page.mouse.down();
  await page.mouse.move(first.x, third.upper, { steps: 4 });
  // One last jump past the row's middle, with the release right behind it and no pause for the
  // list to settle.
  await page.mouse.move(first.x, third.lower);
  await page.mouse.up();
  const [a, b, c, d] = before;
  // Polled because the order may change a moment after the release.
  await expect.poll(() => rows.allTextContents()).toEqual([b, c, a, d]);
  await expect.poll(() => page.locator(".sortable-grip-list__float-card").count()).toBe(0);
});
