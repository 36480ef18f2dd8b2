import { afterAll, expect, it } from "vitest";
import { findSeriousFaults } from "./accessibility";
import { openDesk } from "./client";
import { visitControls } from "./controls";

const desk = await openDesk();
afterAll(() => desk.clear());

it("shows no control that somebody can't use", async () => {
  const { page } = await desk.start();
  const faults: string[] = [];
  await visitControls(page, async (group) => {
    for (const theme of ["light", "dark"]) {
      await page.evaluate((value) => {
        document.documentElement.dataset.animationsEnabled = "false";
        document.documentElement.dataset.theme = value;
      }, theme);
      // Colours still change over a frame.
      await page.waitForTimeout(50);
      for (const fault of await findSeriousFaults(page)) {
        faults.push(`${group}, ${theme}: ${fault}`);
      }
    }
  });
  expect(faults).toEqual([]);
});
