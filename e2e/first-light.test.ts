import { expect, it } from "vitest";
import { A_TASK, openDesk, showTasks, signIn, signOut } from "./client";

it("signs in, shows the user's tasks, and is still signed in after a restart", async () => {
  const desk = await openDesk();
  const first = await desk.startSignedIn();
  await first.quit();

  const second = await desk.start();
  await second.page.getByText(A_TASK).waitFor();
  const sent = await desk.service.requests();
  expect(sent.filter(({ path }) => path === "/auth/login")).toHaveLength(1);
  expect(sent.filter(({ path }) => path === "/auth/refresh")).toHaveLength(1);
});

it("says what is wrong with a password, and signs in with the right one", async () => {
  const desk = await openDesk();
  const { page } = await desk.start();
  await signIn(page, { ...desk.user, password: "not it" });
  await page.getByText("Incorrect email or password.").waitFor();
  await signIn(page, desk.user);
  await showTasks(page);
});

it("is signed out for good after signing out", async () => {
  const desk = await openDesk();
  const first = await desk.start();
  await signIn(first.page, desk.user);
  await signOut(first.page);
  await first.page.getByRole("button", { name: "Log in" }).waitFor();
  await first.quit();
  const second = await desk.start();
  await second.page.getByRole("button", { name: "Log in" }).waitFor();
});

it("only says what is missing when it does not know the service", async () => {
  const desk = await openDesk();
  const { reports, ended } = desk.launch({
    env: { TARNIVEX_API_BASE_URL: " " },
    expectedErrors: /^Configuration error/,
  });
  await ended;
  expect(reports).toEqual([
    { type: "errorBox", title: "Configuration error", content: expect.stringContaining("TARNIVEX_API_BASE_URL") },
  ]);
});

it("hands the link of a second launch to the first", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  const second = desk.launch({ args: ["tarnivex://app/home/tasks?view=board"] });
  expect(await second.ended).toBe(0);
  await page.waitForURL(/#\/home\/tasks\?view=board$/);
  expect(second.reports).toEqual([]);
});
