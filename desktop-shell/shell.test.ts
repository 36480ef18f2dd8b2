import { once } from "node:events";
import { mkdtempSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { createServer } from "node:http";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { afterAll, afterEach, beforeAll, describe, expect, it, onTestFinished } from "vitest";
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
    await page.evaluate(() => {
      document.title = "Not loaded again";
      location.reload();
    });
    // The user drags the window there, so the page gets no clicks.
    await page.getByText("Title bar").click();
    await page.getByText("New window").click();
    await page.getByText("Same window").click();
    await expect.poll(() => reports).toContainEqual({ type: "openedOutside", url: "https://example.com/new" });
    expect(reports).not.toContainEqual({ type: "openedOutside", url: "https://example.com/dragged" });
    expect(new URL(page.url()).pathname).toBe("/index.html");
    expect(await page.title()).toBe("Not loaded again");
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

  it("shows no site in a frame that only allows web pages around it", async () => {
    const site = createServer(({ url }, response) => {
      const policy = url === "/closed" && { "Content-Security-Policy": "default-src 'self'; frame-ancestors *" };
      response.writeHead(200, { "Content-Type": "text/html", ...policy }).end("A design");
    });
    site.listen(0, "127.0.0.1");
    await once(site, "listening");
    onTestFinished(() => void site.close());
    const { page } = await start();
    const show = async (path: string) => {
      await page.evaluate(
        (src) =>
          new Promise((onload) => {
            document.body.replaceChildren(Object.assign(document.createElement("iframe"), { src, onload }));
          }),
        `http://127.0.0.1:${Object(site.address()).port}${path}`,
      );
      return page.frameLocator("iframe").getByText("A design").count();
    };
    expect([await show("/open"), await show("/closed")]).toEqual([1, 0]);
  });

  it("stays open when its page refuses to close", async () => {
    const { page, child, ended } = await start();
    await page.evaluate(() => {
      window.onbeforeunload = (event) => {
        event.preventDefault();
        document.title = "Still here";
      };
    });
    // The browser only listens to pages that somebody has used.
    await page.mouse.click(300, 300);
    child.kill("SIGTERM");
    await expect.poll(() => page.title()).toBe("Still here");
    await page.evaluate(() => {
      window.onbeforeunload = null;
    });
    child.kill("SIGTERM");
    expect(await ended).toBe(0);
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
