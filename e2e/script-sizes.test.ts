import { expect, it } from "vitest";
import { FIRST_PAGE_LIMIT_KB, measureScripts, OWN_SCRIPT_LIMIT_KB, SIGNED_IN_LIMIT_KB } from "./script-sizes";

it("keeps the script of the first page, and of every other, small and in few files", async () => {
  const { beforeWindowKB, signIn, signedIn, today, pages } = await measureScripts();
  // The main process may not load the schemas before it opens the window: a single one makes this ten times as large.
  expect(beforeWindowKB).toBeLessThan(60);
  expect(signIn.kB).toBeLessThan(FIRST_PAGE_LIMIT_KB);
  expect(signedIn.kB).toBeLessThanOrEqual(SIGNED_IN_LIMIT_KB);
  expect(pages.map(({ name }) => name)).toEqual(expect.arrayContaining(["auth/login-page", "tasks/page/tasks-page"]));
  expect(pages.filter(({ kB }) => kB > OWN_SCRIPT_LIMIT_KB)).toEqual([]);
  expect(today.kB).toBeLessThanOrEqual(signedIn.kB);
  // If scripts/first-screens.mjs doesn't find a module because it was renamed, there are about a hundred files.
  expect(Math.max(signIn.files, signedIn.files, today.files)).toBeLessThan(8);
});
