import { mkdtempSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { afterAll, afterEach, beforeAll, describe, expect, it } from "vitest";
import { findBrowser } from "../scripts/browser.mjs";
import { buildShell } from "../scripts/build.mjs";
import { type StartedShell, startShell } from "./testing";

const browser = process.env.TARNIVEX_BROWSER ?? findBrowser();
const folder = mkdtempSync(join(tmpdir(), "tarnivex-shell-"));
const shells = new Set<StartedShell>();

function launch(...args: string[]): StartedShell {
  const main = join(import.meta.dirname, "fixture/main.cjs");
  const shell = startShell(folder, [main, ...args], { TARNIVEX_BROWSER: browser, XDG_CONFIG_HOME: folder });
  shells.add(shell);
  return shell;
}

async function start() {
  const shell = launch();
  const page = await shell.openPage();
  await page.waitForURL("http://*/index.html");
  return { ...shell, page };
}

/** Calls a function of the test app. Returns the messages on a channel and the result, in their order. */
const call = (page: Page, listenTo: string, channel: string) =>
  page.evaluate(
    async ([listenTo, channel]) => {
      const api = Reflect.get(window, "api");
      const events: unknown[] = [];
      api.listen(listenTo, (value: unknown) => events.push(["push", value]));
      await api.call(channel, { at: new Date(0) }).then(
        (value: unknown) => events.push(["answer", value]),
        (failure: Error) => events.push(["failure", failure.message]),
      );
      return events;
    },
    [listenTo, channel],
  );

const browserProcesses = () =>
  readdirSync("/proc").filter((pid) => {
    try {
      return readFileSync(`/proc/${pid}/cmdline`, "utf8").includes(`--user-data-dir=${folder}`);
    } catch {
      return false;
    }
  });

describe.skipIf(!browser)("the shell over a browser (skipped where none is installed)", () => {
  beforeAll(() => buildShell(folder));
  afterEach(async () => {
    await Promise.all([...shells].map((shell) => shell.end()));
    shells.clear();
  });
  afterAll(() => rmSync(folder, { recursive: true, force: true }));

  it("keeps answers and messages to the page in order, and passes on the text of an error", async () => {
    const { page } = await start();
    const value = { at: new Date(0) };
    expect(await call(page, "echoed", "echo")).toEqual([
      ["push", value],
      ["answer", value],
    ]);
    expect(await call(page, "echoed", "fail")).toEqual([
      ["failure", "Error invoking remote method 'fail': TypeError: openAtLogin must be a boolean"],
    ]);
  });

  it("keeps the page to its content policy and its own window", async () => {
    const { page, reports } = await start();
    expect(await page.title()).toBe("As it was");
    await page.getByText("New window").click();
    await page.getByText("Same window").click();
    await expect.poll(() => reports).toContainEqual({ type: "openedOutside", url: "https://example.com/new" });
    expect(new URL(page.url()).pathname).toBe("/index.html");
    await expect.poll(() => page.context().pages()).toHaveLength(1);
  });

  it("passes the arguments of a second start to the running client", async () => {
    const { page } = await start();
    const launched = page.evaluate(
      () => new Promise((resolve) => Reflect.get(window, "api").listen("launched", resolve)),
    );
    const second = launch("tarnivex://tasks/1");
    expect(await second.ended).toBe(0);
    expect(second.reports).toEqual([]);
    expect(await launched).toEqual({ link: "tarnivex://tasks/1", cwd: process.cwd() });
  });

  it("keeps local storage, and leaves no browser behind when it quits or is killed", async () => {
    const killed = await start();
    await killed.page.evaluate(() => localStorage.setItem("theme", "dark"));
    const leftBehind = browserProcesses();
    expect(leftBehind).not.toEqual([]);
    killed.child.kill("SIGKILL");

    const next = await start();
    expect(await next.page.evaluate(() => localStorage.getItem("theme"))).toBe("dark");
    await expect.poll(() => browserProcesses().filter((pid) => leftBehind.includes(pid))).toEqual([]);
    next.child.kill("SIGTERM");
    expect(await next.ended).toBe(0);
    expect(browserProcesses()).toEqual([]);
  });
});
