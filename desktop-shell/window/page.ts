import type { Protocol } from "devtools-protocol";
import type { DevTools } from "../browser/devtools";

type Commands = Protocol.CommandParameters;

/** One page of the browser, as the debugging protocol reaches it. */
export class Page {
  constructor(
    readonly devtools: DevTools,
    private readonly session: string,
    readonly target: string,
  ) {}

  send<Method extends keyof Commands>(method: Method, params?: Commands[Method]) {
    return this.devtools.send(method, params, this.session);
  }

  on<Name extends keyof Protocol.Events>(name: Name, listener: (params: Protocol.Events[Name]) => void): void {
    this.devtools.on(name, listener, this.session);
  }
}

interface PageEvents {
  /** Whether the page was refused a window and this must be it. */
  refuses: () => boolean;
  onOtherGone: (target: string) => void;
  onGone: () => void;
}

/** The page that the browser starts with. What opens later waits, so that a refused window never loads anything. */
export function findPage(devtools: DevTools, { refuses, onGone, onOtherGone }: PageEvents): Promise<Page> {
  return new Promise((resolve, reject) => {
    let first: Page | null = null;
    devtools.on("Target.attachedToTarget", ({ sessionId, targetInfo: { type, targetId } }) => {
      const page = new Page(devtools, sessionId, targetId);
      if (type === "page" && !first) {
        first = page;
        resolve(page);
      } else if (type === "page" && refuses()) {
        devtools.send("Target.closeTarget", { targetId }).catch(() => {});
        return;
      }
      page.send("Runtime.runIfWaitingForDebugger").catch(() => {});
    });
    devtools.on("Target.targetDestroyed", ({ targetId }) => {
      if (targetId === first?.target) {
        onGone();
      } else {
        onOtherGone(targetId);
      }
    });
    devtools.send("Target.setDiscoverTargets", { discover: true }).catch(reject);
    devtools
      .send("Target.setAutoAttach", { autoAttach: true, waitForDebuggerOnStart: true, flatten: true })
      .catch(reject);
  });
}
