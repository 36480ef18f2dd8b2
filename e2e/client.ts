import { type ChildProcess, fork } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { chromium, type Page } from "playwright-core";
import type { ShellControl, ShellReport } from "../desktop-shell/controls";
import { connectControls } from "../local-service/controls";
import { requireBrowser } from "../scripts/browser.mjs";
import { buildFolder } from "../scripts/build.mjs";
import { startLocalService } from "../scripts/local-service.mjs";

/** A started client, as its user has it before them. */
export interface Client {
  page: Page;
  /** Of the main process. */
  pid: number;
  reports: ShellReport[];
  tell(control: ShellControl): void;
  /** Closes the window as a user does, and waits for the process to end. */
  quit(): Promise<void>;
  /** Ends the process from outside. */
  end(): Promise<void>;
}

/** A service and a user-data folder of their own, and every client that was started on them. */
export interface Desk {
  service: ReturnType<typeof connectControls>;
  apiBaseUrl: string;
  user: { email: string; password: string };
  start(options?: StartOptions): Promise<Client>;
  /** Starts the program without waiting for a window. */
  launch(options?: StartOptions): { child: ChildProcess; reports: ShellReport[]; ended: Promise<number | null> };
  /** Ends everything, then fails if any client complained of anything on the way. */
  clear(): Promise<void>;
}

interface StartOptions {
  /** Another main entry than the client's own. */
  main?: string;
  args?: string[];
  env?: NodeJS.ProcessEnv;
  /** What the test provokes on a console. */
  expectedErrors?: RegExp;
}

export async function openDesk(serviceArgs: string[] = []): Promise<Desk> {
  const folder = mkdtempSync(join(tmpdir(), "tarnivex-"));
  const service = await startLocalService(buildFolder(), [
    "--port",
    "0",
    "--data",
    join(folder, "service.json"),
    ...serviceArgs,
  ]);
  const children = new Set<ChildProcess>([service.child]);
  const complaints: string[] = [];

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
  } = {}) => {
    const child = fork(join(buildFolder(), "shell/launch.cjs"), [main, ...args], {
      stdio: ["ignore", "inherit", "pipe", "ipc"],
      env: {
        ...process.env,
        TARNIVEX_BROWSER: requireBrowser(),
        TARNIVEX_SHELL_HEADLESS: "1",
        TARNIVEX_SHELL_DEBUG_PORT: "1",
        TARNIVEX_API_BASE_URL: service.apiBaseUrl,
        TARNIVEX_E2E_KEYRING_SERVICE: `tarnivex-test-${folder}`,
        XDG_CONFIG_HOME: join(folder, "config"),
        ...env,
      },
    });
    const reports: ShellReport[] = [];
    child.on("message", (report: ShellReport) => reports.push(report));
    child.stderr?.on("data", (chunk) => complain("main process", String(chunk), expectedErrors));
    children.add(child);
    return { child, reports, ended: once(child, "exit").then(([code]) => code) };
  };

  return {
    service: connectControls(service.apiBaseUrl),
    apiBaseUrl: service.apiBaseUrl,
    user: service.user,
    launch,
    async start(options = {}) {
      const { child, reports, ended } = launch(options);
      const address = await debuggerAddress(child, reports);
      const browser = await chromium.connectOverCDP(address);
      const page = browser.contexts()[0]?.pages()[0];
      if (!page) {
        throw new Error("The client has no window.");
      }
      page.on("pageerror", (error) => complain("page", error.stack ?? error.message));
      page.on("console", (message) => {
        if (message.type() === "error") {
          complain("console", message.text(), options.expectedErrors);
        }
      });
      page.setDefaultTimeout(15_000);
      return {
        page,
        pid: child.pid ?? 0,
        reports,
        tell: (control) => child.send(control),
        async quit() {
          await page.getByRole("button", { name: "Close" }).click();
          await ended;
        },
        async end() {
          child.kill();
          await ended;
        },
      };
    },
    async clear() {
      for (const child of children) {
        if (child.exitCode === null && child.signalCode === null) {
          child.kill();
          await once(child, "exit");
        }
      }
      rmSync(folder, { recursive: true, force: true });
      if (complaints.length > 0) {
        throw new Error(`The client complained:\n${complaints.join("\n")}`);
      }
    },
  };
}

async function debuggerAddress(child: ChildProcess, reports: ShellReport[]): Promise<string> {
  for (;;) {
    const found = reports.find((report) => report.type === "debugger");
    if (found) {
      return found.address;
    }
    const [what] = await Promise.race([once(child, "message"), once(child, "exit")]);
    if (typeof what === "number") {
      throw new Error(`The client ended with code ${what} before it opened a window.`);
    }
  }
}

/** Types the password letter by letter: one that appears at once counts as filled in and is sent by itself. */
export async function signIn(page: Page, user: Desk["user"]): Promise<void> {
  await page.getByLabel("Email").first().fill(user.email);
  const password = page.getByLabel("Password").first();
  await password.clear();
  await password.pressSequentially(user.password);
  await page.getByRole("button", { name: "Log in", exact: true }).click();
}

/** Picks a file in an input of the page. Playwright's own way hands over its content, and no place. */
export async function pickFile(page: Page, selector: string, path: string): Promise<void> {
  const devtools = await page.context().newCDPSession(page);
  const { root } = await devtools.send("DOM.getDocument");
  const { nodeId } = await devtools.send("DOM.querySelector", { nodeId: root.nodeId, selector });
  await devtools.send("DOM.setFileInputFiles", { nodeId, files: [path] });
}
