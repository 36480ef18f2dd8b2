import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect, onTestFinished, vi } from "vitest";
import type { ShellControl, ShellReport } from "../desktop-shell/controls";
import { type StartedShell, startShell } from "../desktop-shell/testing";
import { connectControls } from "../local-service/controls";
import { requireBrowser } from "../scripts/browser.mjs";
import { buildFolder } from "../scripts/build.mjs";
import { startLocalService } from "../scripts/local-service.mjs";
import { NOTE_TEXTS, onUnknownText } from "./client-texts";
import { showRoute } from "./controls";
import { PATIENCE_MS } from "./patience.mjs";

/** A started client, as its user has it before them. */
export interface Client {
  page: Page;
  /** Of the main process. */
  pid: number;
  reports: ShellReport[];
  tell(control: ShellControl): void;
  /** With its exit code; a killed process has none. */
  ended: Promise<number | null>;
  /** Closes the window as a user does, and waits for the process to end. */
  quit(): Promise<void>;
  /** Ends the process from outside. */
  end(): Promise<void>;
}

/** A service and a folder of their own, and every client that was started on them. */
export interface Desk {
  service: ReturnType<typeof connectControls>;
  apiBaseUrl: string;
  user: { email: string; password: string };
  /** For the test's own files too: it goes with the desk. */
  folder: string;
  start(options?: StartOptions): Promise<Client>;
  /** Starts a client, signs its user in and waits for their tasks. */
  startSignedIn(options?: StartOptions): Promise<Client>;
  /** Starts a further client with a folder of its own, signs in somebody such as "priya", and waits for the window. */
  startAs(username: string, options?: StartOptions): Promise<Client>;
  /** Starts the program without waiting for a window. */
  launch(options?: StartOptions): StartedShell;
}

interface StartOptions {
  /** Another main entry than the client's own. */
  main?: string;
  args?: string[];
  env?: NodeJS.ProcessEnv;
  /** What the test provokes on a console. */
  expectedErrors?: RegExp;
  /** Lets the setup wizard come up, which otherwise counts as done for every account. */
  firstRun?: boolean;
}

/** The flag's key ends in the user's id, and is read before a test could set it. */
const SKIP_SETUP = `{
  const { getItem } = Storage.prototype;
  Storage.prototype.getItem = function (key) {
    return getItem.call(this, key) ?? (String(key).startsWith("tarnivex:setup.completed") ? "1" : null);
  };
}`;

/** One of the tasks that the demonstration user finds among their personal tasks. */
export const A_TASK = "Send the deposit for the cabin";

/** Somebody who has no account yet. */
export const NORA = { email: "nora@harbourcycles.com", username: "nora", password: "Quay-side 2024 rides!" };

/** Lasts as long as the test that opens it, which fails if any client complained of anything on the way. */
export async function openDesk(): Promise<Desk> {
  const folder = mkdtempSync(join(tmpdir(), "tarnivex-"));
  const shells: StartedShell[] = [];
  const complaints: string[] = [];
  const service = await startLocalService(buildFolder(), ["--data", join(folder, "service.json")]);
  onTestFinished(async () => {
    await Promise.all(shells.map((shell) => shell.end()));
    service.child.kill();
    await once(service.child, "exit");
    rmSync(folder, { recursive: true, force: true });
    if (complaints.length > 0) {
      throw new Error(`The client complained:\n${complaints.join("\n")}`);
    }
  });

  const complain = (where: string, what: string, expected?: RegExp) => {
    if (!expected?.test(what)) {
      complaints.push(`${where}: ${what}`);
    }
  };

  const launch: Desk["launch"] = ({
    main = join(buildFolder(), "main/main.cjs"),
    args = [],
    env,
    expectedErrors,
    firstRun = false,
  } = {}) => {
    const shell = startShell(buildFolder(), [main, ...args], {
      TARNIVEX_BROWSER: requireBrowser(),
      TARNIVEX_API_BASE_URL: service.apiBaseUrl,
      XDG_CONFIG_HOME: join(folder, "config"),
      // A shipped client notes no texts either, and each note takes up to a millisecond.
      TARNIVEX_SHELL_PAGE_SCRIPT: (import.meta.env.MODE === "bench" ? "" : NOTE_TEXTS) + (firstRun ? "" : SKIP_SETUP),
      ...env,
    });
    shell.child.stderr?.on("data", (chunk) => complain("main process", String(chunk), expectedErrors));
    shells.push(shell);
    return shell;
  };

  const start: Desk["start"] = async (options = {}) => {
    const { child, reports, ended, openPage, end } = launch(options);
    const page = await openPage();
    page.on("pageerror", (error) => complain("page", error.stack ?? error.message));
    page.on("console", (message) => {
      if (message.type() === "error") {
        complain("console", message.text(), options.expectedErrors);
      }
    });
    onUnknownText(page, (text) => complain("no catalog can hold this text", text));
    page.setDefaultTimeout(PATIENCE_MS);
    return {
      page,
      pid: child.pid ?? 0,
      reports,
      ended,
      tell: (control) => child.send(control),
      async quit() {
        await page.getByRole("button", { name: "Close", exact: true }).click();
        await ended;
      },
      end,
    };
  };

  return {
    service: connectControls(service.apiBaseUrl),
    apiBaseUrl: service.apiBaseUrl,
    user: service.user,
    folder,
    launch,
    start,
    async startSignedIn(options) {
      const client = await start(options);
      await signIn(client.page, service.user);
      await showTasks(client.page);
      return client;
    },
    async startAs(username, options = {}) {
      const user = [service.user, ...service.others].find((known) => known.username === username);
      if (!user) {
        throw new Error(`The local service has nobody called ${username}.`);
      }
      const env = { XDG_CONFIG_HOME: mkdtempSync(join(folder, `${username}-`)), ...options.env };
      const client = await start({ ...options, env });
      await signIn(client.page, user);
      await client.page.locator("#main-content").waitFor();
      return client;
    },
  };
}

/** Types the password letter by letter: one that appears at once counts as filled in and is sent by itself. */
export async function signIn(page: Page, user: Desk["user"]): Promise<void> {
  await page.getByLabel("Email").first().fill(user.email);
  const password = page.getByLabel("Password").first();
  await password.clear();
  await password.pressSequentially(user.password);
  await page.getByRole("button", { name: "Log in", exact: true }).click();
}

/** A second account, which is the active one afterwards. */
export async function addNora(page: Page): Promise<void> {
  await page.evaluate((user) => window.auth.register(user), NORA);
  await page.getByRole("button", { name: "Account menu for nora" }).waitFor();
}

export async function chooseInUserMenu(page: Page, name: string | RegExp): Promise<void> {
  await page.getByRole("button", { name: "Account menu" }).click();
  await page.getByRole("menuitem", { name, exact: true }).click();
}

export async function signOut(page: Page): Promise<void> {
  await chooseInUserMenu(page, "Sign out");
  await page.getByRole("alertdialog").getByRole("button", { name: "Sign out" }).click();
}

/** Waits for the signed-in window, and then there for a text of the tasks page. */
export async function showTasks(page: Page, text = A_TASK): Promise<void> {
  await page.locator("#main-content").waitFor();
  await showRoute(page, "/home/tasks");
  // Until the page has changed, Today shows some of the same tasks.
  await page.locator(".today").waitFor({ state: "detached" });
  await page.getByText(text).waitFor();
}

export const isStreamUp = (page: Page): Promise<boolean> =>
  page.evaluate(async () => (await window.sync.getStatus()).connected);

/** Every address that the client has handed to the browser so far. */
export const openedOutside = ({ reports }: Pick<Client, "reports">): string[] =>
  reports.flatMap((report) => (report.type === "openedOutside" ? [report.url] : []));

/** Waits for the address that the client hands to the browser as the `index`th, counted from 0. */
export const waitForOpened = (client: Pick<Client, "reports">, index = 0): Promise<string> =>
  vi.waitUntil(() => openedOutside(client)[index], { timeout: PATIENCE_MS });

/** Waits until the service holds so many requests, and has it go on with them. */
export async function releaseHeld({ service }: Desk, count = 1): Promise<void> {
  await expect.poll(() => service.countHeld()).toEqual({ count });
  await service.release();
}

/** Picks files in an input of the page. Playwright's own way hands over their content, and no place. */
export async function pickFile(page: Page, selector: string, ...paths: string[]): Promise<void> {
  const devtools = await page.context().newCDPSession(page);
  const { root } = await devtools.send("DOM.getDocument");
  const { nodeId } = await devtools.send("DOM.querySelector", { nodeId: root.nodeId, selector });
  await devtools.send("DOM.setFileInputFiles", { nodeId, files: paths });
}
