import { EventEmitter } from "node:events";
import type { WebContents as ElectronWebContents, WebPreferences } from "electron";
import { encode, NotCloneableError } from "../clone";
import { ShellEvent } from "../event";
import { ipcMain } from "../ipc-main";
import { hasDefaultMenu } from "../menu";
import type { FromPage, KeyInput, WindowMessage } from "../messages";
import { noteOnline } from "../network";
import type { Part } from "../part";
import { grantPermissions } from "../permissions";
import { passHeaders } from "../session";
import { usesLocalService } from "../settings";
import { Navigation } from "./navigation";
import type { Page } from "./page";
import { PageLink } from "./page-link";
import { checkRequests } from "./page-requests";
import { writePageScript } from "./page-script";
import { type OpenPopup, Popups, type WindowOpenHandler } from "./popups";

type Members =
  | "closeDevTools"
  | "executeJavaScript"
  | "getURL"
  | "insertCSS"
  | "isDestroyed"
  | "isDevToolsOpened"
  | "isLoadingMainFrame"
  | "loadURL"
  | "on"
  | "once"
  | "openDevTools"
  | "reload"
  | "reloadIgnoringCache"
  | "removeListener"
  | "send"
  | "setWindowOpenHandler";

/** Sends an object's last event. From then on, Electron lets nobody use the object, and it sends nothing more. */
export function sendLast<Ended extends EventEmitter>(event: string, ended: Ended, names: (keyof Ended)[]): void {
  const get = () => {
    throw new TypeError("Object has been destroyed");
  };
  for (const name of names) {
    Object.defineProperty(ended, name, { get });
  }
  ended.emit(event);
  ended.removeAllListeners();
}

export class WebContents extends EventEmitter {
  readonly #navigation = new Navigation(this);
  readonly #popups: Popups;
  #attach: (page: Page) => void = () => {};
  #giveUp: (reason: Error) => void = () => {};
  readonly #attached = new Promise<Page>((resolve, reject) => {
    this.#attach = resolve;
    this.#giveUp = reject;
  });
  readonly #link = new PageLink(this.#attached);
  #destroyed = false;
  #devTools: string | null = null;

  constructor(
    private readonly preferences: WebPreferences,
    private readonly onWindowMessage: (message: WindowMessage) => void,
    openPopup: OpenPopup,
  ) {
    super();
    this.#popups = new Popups(preferences, openPopup, this.getURL);
    // Ignored, because the window may be closed before its page exists.
    this.#attached.catch(() => {});
  }

  getURL = () => this.#navigation.url;
  isDestroyed = () => this.#destroyed;
  isLoadingMainFrame = () => this.#navigation.isLoading;
  isDevToolsOpened = () => this.#devTools !== null;
  reload = () => this.#reload(false);
  reloadIgnoringCache = () => this.#reload(true);
  loadURL = async (url: string) => this.#navigation.load(await this.#attached, url);

  send(channel: string, ...args: unknown[]): void {
    try {
      this.#link.tell({ type: "push", channel, args: encode(args) });
    } catch (failure) {
      throw failure instanceof NotCloneableError ? new Error("Failed to serialize arguments") : failure;
    }
  }

  async executeJavaScript(expression: string, userGesture = false): Promise<unknown> {
    const evaluate = { expression, userGesture, awaitPromise: true, returnByValue: true };
    const { result, exceptionDetails } = await this.use((page) => page.send("Runtime.evaluate", evaluate));
    if (exceptionDetails) {
      throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
    }
    return result.value;
  }

  async insertCSS(css: string): Promise<string> {
    await this.executeJavaScript(`{
      const sheet = new CSSStyleSheet();
      sheet.replaceSync(${JSON.stringify(css)});
      document.adoptedStyleSheets.push(sheet);
    }`);
    return css;
  }

  setWindowOpenHandler(handler: WindowOpenHandler): void {
    this.#popups.handler = handler;
  }

  openDevTools(): void {
    this.#command(async (page) => {
      this.#devTools ??= (await page.devtools.send("Target.openDevTools", { targetId: page.target })).targetId;
    });
  }

  closeDevTools(): void {
    const targetId = this.#devTools;
    if (targetId) {
      this.#command((page) => page.devtools.send("Target.closeTarget", { targetId }));
    }
  }

  /** The methods from here on are only for the shell. `attach` prepares the page before it loads anything. */
  attach(page: Page): void {
    const script = writePageScript(
      {
        toShell: this.#link.toShell,
        fromShell: this.#link.fromShell,
        platform: process.platform,
        env: { TARNIVEX_DEBUG: process.env.TARNIVEX_DEBUG },
      },
      this.preferences.preload,
    );
    this.#popups.follow(page);
    this.#navigation.follow(page);
    page.devtools.on("Target.targetCrashed", ({ targetId, status, errorCode }) => {
      if (targetId === page.target) {
        this.emit("render-process-gone", new ShellEvent(), { reason: status, exitCode: errorCode });
      }
    });
    Promise.all([
      checkRequests(page, {
        mayLeave: (url) => this.#navigation.mayLeave(url),
        mayRedirect: (url) => this.#navigation.mayRedirect(url),
        mayOpen: (...wanted) => this.#popups.ask(...wanted) !== null,
        // The rules of the main process are for the default session. They don't apply to windows with a session of
        // their own.
        passHeaders: this.preferences.partition ? async ({ responseHeaders }) => responseHeaders : passHeaders,
      }),
      page.send("Page.enable"),
      page.send("Runtime.enable"),
      this.#link.listen(page, (message) => this.#receive(message)),
      page.send("Page.addScriptToEvaluateOnNewDocument", { source: script }),
      grantPermissions(page),
    ])
      .catch((failure: Error) => {
        if (!this.#destroyed) {
          console.error(`The page could not be set up: ${failure.message}`);
        }
      })
      // Wait until everything is set up. Otherwise the page could start without the preload script.
      .then(() => this.#attach(page));
    if (usesLocalService()) {
      this.overrideOnline(true);
    }
  }

  overrideOnline(online: boolean): void {
    noteOnline(online);
    const unlimited = { latency: 0, downloadThroughput: -1, uploadThroughput: -1 };
    this.#command((page) => page.send("Network.overrideNetworkState", { offline: !online, ...unlimited }));
  }

  /** For other parts of the shell. Waits until the page exists. */
  use = async <Answer>(run: (page: Page) => Promise<Answer>): Promise<Answer> => run(await this.#attached);

  takeRequestedWindow = () => this.#popups.take();

  noteGone(target: string): void {
    this.#devTools = this.#devTools === target ? null : this.#devTools;
  }

  destroy(): void {
    if (!this.#destroyed) {
      this.#destroyed = true;
      this.#giveUp(new Error("The window was closed"));
      sendLast("destroyed", this, ["getURL", "isDevToolsOpened", "loadURL", "reload", "reloadIgnoringCache", "send"]);
    }
  }

  #receive(message: FromPage): void {
    switch (message.type) {
      case "invoke":
        this.#link.answer(message.id, ipcMain.answer(this, message.channel, message.args));
        break;
      case "locate":
        this.#link.answer(message.id, this.#link.locateFile(message.id));
        break;
      case "send":
        ipcMain.receive(this, message.channel, message.args);
        break;
      case "key":
        this.#pressKey(message.input);
        break;
      case "menu":
        this.emit("context-menu", new ShellEvent(), message.params);
        break;
      case "online":
        noteOnline(message.online);
        break;
      case "trouble":
        console.error(message.text);
        break;
      default:
        this.onWindowMessage(message);
    }
  }

  #pressKey(input: KeyInput): void {
    const event = new ShellEvent();
    this.emit("before-input-event", event, input);
    if (event.defaultPrevented || !hasDefaultMenu() || input.type !== "keyDown") {
      return;
    }
    const key = input.key.toLowerCase();
    if (key === "r") {
      this.#reload(input.shift);
    } else if (key === "i") {
      this.openDevTools();
    }
  }

  #reload(ignoreCache: boolean): void {
    this.#command((page) => page.send("Page.reload", { ignoreCache }));
  }

  /** Runs commands in order. Errors are ignored, because the page may have closed. */
  #command(run: (page: Page) => Promise<unknown>): void {
    this.#attached.then(run).catch(() => {});
  }
}

WebContents satisfies new (
  ...args: never[]
) => Part<ElectronWebContents, Members>;
