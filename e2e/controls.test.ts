import { expect, it } from "vitest";
import { findSeriousFaults } from "./accessibility";
import { openDesk } from "./client";
import { settle, visitControls } from "./controls";

it("shows no control that somebody can't use", async () => {
  const desk = await openDesk();
  const { page } = await desk.start();
  const faults: string[] = [];
  await visitControls(page, async (group) => {
    for (const theme of ["light", "dark"]) {
      await page.evaluate((value) => {
        document.documentElement.dataset.animationsEnabled = "false";
        document.documentElement.dataset.theme = value;
      }, theme);
      await settle(page);
      for (const fault of await findSeriousFaults(page)) {
        faults.push(`${group}, ${theme}: ${fault}`);
      }
    }
  });
  expect(faults).toEqual([]);
});
