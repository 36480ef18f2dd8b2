// @vitest-environment jsdom
import { expect, it } from "vitest";
import { WORK_SECTIONS } from "../work/sections";
import { prefetchTeamDetailTab } from "./tabs-table";

// Both sections start unloaded, and goals must still be null at the end. The prefetch may fetch
// only the section that the link names.
it("loads the section of a team's work before the link to it is pressed", async () => {
  expect(WORK_SECTIONS.files.loaded).toBeNull();
  prefetchTeamDetailTab("/home/teams/docks?tab=work&section=files");
  await expect.poll(() => WORK_SECTIONS.files.loaded, { timeout: 20_000 }).not.toBeNull();
  expect(WORK_SECTIONS.goals.loaded).toBeNull();
});
