import { randomBytes } from "node:crypto";
import type { Rectangle } from "electron";
import type { DevTools } from "../browser/devtools";
import { openWindows } from "./open-windows";
import { Page } from "./page";

/** A random name for windows that the shell opens itself, so that pages can't imitate it. */
export const OWN_WINDOW_NAME = `window${randomBytes(16).toString("hex")}`;

const awaited: ((page: Page) => void)[] = [];
const nextPage = () => new Promise<Page>((resolve) => awaited.push(resolve));

/** Returns the browser's first page. Pages that open later are paused, so that blocked ones never load anything. */
export async function findFirstPage(devtools: DevTools): Promise<Page> {
  const first = nextPage();
  devtools.on("Target.attachedToTarget", ({ sessionId, targetInfo: { type, targetId } }) => {
    const page = new Page(devtools, sessionId, targetId);
    if (type === "page") {
      const take = takeRequested();
      if (take === null) {
        devtools.send("Target.closeTarget", { targetId }).catch(() => {});
        return;
      }
      (take ?? awaited.shift())?.(page);
    }
    page.send("Runtime.runIfWaitingForDebugger").catch(() => {});
  });
  devtools.on("Target.targetDestroyed", ({ targetId }) => {
    for (const window of openWindows()) {
      window.noteGone(targetId);
    }
  });
  await devtools.send("Target.setDiscoverTargets", { discover: true });
  await devtools.send("Target.setAutoAttach", { autoAttach: true, waitForDebuggerOnStart: true, flatten: true });
  return first;
}

/** Returns what the page that requested a window does with it, or null if it may not have one. */
function takeRequested() {
  for (const { webContents } of openWindows()) {
    const take = webContents.takeRequestedWindow();
    if (take !== undefined) {
      return take;
    }
  }
}

/** Opens another window without tabs. Only a page can do that. */
export async function openPageFrom(opener: Page, bounds: Rectangle): Promise<Page> {
  const next = nextPage();
  await opener.send("Runtime.evaluate", {
    expression: `window.open("about:blank", "${OWN_WINDOW_NAME}", "popup,noopener")`,
    userGesture: true,
  });
  const page = await next;
  await placePage(page, bounds);
  return page;
}

/** Because of the browser's switches, new windows open at the place of the first one. */
export async function placePage(page: Page, { x: left, y: top, width, height }: Rectangle): Promise<void> {
  const { windowId } = await page.send("Browser.getWindowForTarget");
  await page.send("Browser.setWindowBounds", { windowId, bounds: { left, top, width, height } });
}
