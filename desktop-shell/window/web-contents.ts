import { randomBytes } from "node:crypto";
import { EventEmitter } from "node:events";
import type { Protocol } from "devtools-protocol";
import type { WebContents as ElectronWebContents, LoadFileOptions, WebPreferences } from "electron";
import { type Clone, encode, NotCloneableError } from "../clone";
import { ShellEvent } from "../event";
import { ipcMain } from "../ipc-main";
import { hasDefaultMenu } from "../menu";
import type { FromPage, KeyInput, ToPage, WindowMessage } from "../messages";
import { noteOnline } from "../network";
import type { Part } from "../part";
import { grantedPermissions } from "../permissions";
import { passHeaders } from "../session";
import { usesLocalService } from "../settings";
import { Navigation } from "./navigation";
import type { Page } from "./page";
import { answerRequests, INTERFACE_ORIGIN } from "./page-requests";
import { writePageScript } from "./page-script";
import { Popups, type WindowOpenHandler } from "./popups";

type Members =
  | "closeDevTools"
  | "executeJavaScript"
  | "getURL"
  | "insertCSS"
  | "isDestroyed"
  | "isDevToolsOpened"
  | "isLoadingMainFrame"
  | "loadFile"
  | "loadURL"
  | "on"
  | "once"
  | "openDevTools"
  | "reload"
  | "reloadIgnoringCache"
  | "removeListener"
  | "send"
  | "setWindowOpenHandler";

const CLIPBOARD: Protocol.Browser.PermissionType[] = ["clipboardReadWrite", "clipboardSanitizedWrite"];

export class WebContents extends EventEmitter {
  // Unguessable, so that no frame inside the page can name them.
  readonly #toShell = `shell${randomBytes(16).toString("hex")}`;
  readonly #fromShell = `page${randomBytes(16).toString("hex")}`;
  readonly #navigation = new Navigation(this);
  readonly #popups = new Popups();
  #attach: (page: Page) => void = () => {};
  #giveUp: (reason: Error) => void = () => {};
  readonly #attached = new Promise<Page>((resolve, reject) => {
    this.#attach = resolve;
    this.#giveUp = reject;
  });
  #destroyed = false;
  #devTools: string | null = null;

  constructor(
    private readonly preferences: WebPreferences,
    private readonly onWindowMessage: (message: WindowMessage) => void,
  ) {
    super();
    // A window may be closed before its page is there.
    this.#attached.catch(() => {});
  }

  getURL = () => this.#navigation.url;
  isDestroyed = () => this.#destroyed;
  isLoadingMainFrame = () => this.#navigation.isLoading;
  isDevToolsOpened = () => this.#devTools !== null;
  reload = () => this.#reload(false);
  reloadIgnoringCache = () => this.#reload(true);
  loadURL = async (url: string) => this.#navigation.load(await this.#attached, url);
  loadFile = (path: string, options: LoadFileOptions = {}) => this.loadURL(this.#navigation.place(path, options));

  send(channel: string, ...args: unknown[]): void {
    if (this.#destroyed) {
      throw new TypeError("Object has been destroyed");
    }
    try {
      this.#tell({ type: "push", channel, args: encode(args) });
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

  /** From here on for the shell itself. What is set up here stands before the page loads anything. */
  attach(page: Page): void {
    const script = writePageScript(
      {
        toShell: this.#toShell,
        fromShell: this.#fromShell,
        platform: process.platform,
        env: { TARNIVEX_DEBUG: process.env.TARNIVEX_DEBUG },
      },
      this.preferences.preload,
    );
    page.on("Runtime.bindingCalled", ({ name, payload }) => {
      if (name === this.#toShell) {
        this.#receive(JSON.parse(payload));
      }
    });
    this.#popups.follow(page, this.getURL);
    this.#navigation.follow(page);
    Promise.all([
      answerRequests(page, {
        folder: () => this.#navigation.folder,
        mayLeave: (url) => this.#navigation.mayLeave(url),
        mayRedirect: (url) => this.#navigation.mayRedirect(url),
        // The main process's rules are the default session's. A window of another one is free of them.
        passHeaders: this.preferences.partition ? async ({ responseHeaders }) => responseHeaders : passHeaders,
      }),
      page.send("Page.enable"),
      page.send("Runtime.enable"),
      page.send("Runtime.addBinding", { name: this.#toShell }),
      page.send("Page.addScriptToEvaluateOnNewDocument", { source: script }),
      page.send("Browser.grantPermissions", {
        origin: INTERFACE_ORIGIN,
        permissions: [...CLIPBOARD, ...grantedPermissions()],
      }),
    ])
      .catch((failure: Error) => {
        if (!this.#destroyed) {
          console.error(`The page could not be set up: ${failure.message}`);
        }
      })
      // A page that loads while this is under way may begin without the preload.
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

  /** For the shell's other parts, as soon as the page is there. */
  use = async <Answer>(run: (page: Page) => Promise<Answer>): Promise<Answer> => run(await this.#attached);

  /** Whether a page that has just appeared is a window that this page was refused. */
  takeRefusedWindow = () => this.#popups.take();

  noteGone(target: string): void {
    this.#devTools = this.#devTools === target ? null : this.#devTools;
  }

  destroy(): void {
    if (!this.#destroyed) {
      this.#destroyed = true;
      this.#giveUp(new Error("The window was closed"));
      this.emit("destroyed");
    }
  }

  #receive(message: FromPage): void {
    switch (message.type) {
      case "invoke":
        this.#answer(message.id, ipcMain.answer(this, message.channel, message.args));
        break;
      case "locate":
        this.#answer(message.id, this.#locateFile(message.id).then(encode));
        break;
      case "send":
        ipcMain.receive(this, message.channel, message.args);
        break;
      case "key":
        this.#pressKey(message.input);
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

  #answer(id: string, answer: Promise<Clone>): void {
    answer.then(
      (value) => this.#tell({ type: "answer", id, value }),
      (failure: Error) => this.#tell({ type: "failure", id, message: failure.message }),
    );
  }

  /** Only the browser knows where a file that was picked in the page lies. */
  async #locateFile(id: string): Promise<string> {
    const page = await this.#attached;
    const { result } = await page.send("Runtime.evaluate", { expression: this.#write({ type: "file", id }) });
    return result.objectId ? (await page.send("DOM.getFileInfo", { objectId: result.objectId })).path : "";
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

  #tell(message: ToPage): void {
    const expression = this.#write(message);
    this.#command((page) => page.send("Runtime.evaluate", { expression }));
  }

  /** In single quotes, since JSON's own would have to be escaped twice on the way. */
  #write(message: ToPage): string {
    return `globalThis.${this.#fromShell}?.('${JSON.stringify(message).replace(/[\\']/g, "\\$&")}')`;
  }

  /** In order; what still waits when the page goes has nobody left to serve. */
  #command(run: (page: Page) => Promise<unknown>): void {
    this.#attached.then(run).catch(() => {});
  }
}

WebContents satisfies new (
  ...args: never[]
) => Part<ElectronWebContents, Members>;
