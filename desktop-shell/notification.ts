import { spawn } from "node:child_process";
import { EventEmitter } from "node:events";
import { setImmediate } from "node:timers/promises";
import { setFlagsFromString } from "node:v8";
import { runInNewContext } from "node:vm";
import type { Notification as ElectronNotification, NotificationConstructorOptions } from "electron";
import { reportToTest } from "./controls";
import { ShellEvent } from "./event";
import type { Part } from "./part";

/** The latest notification, which a test can answer. As in Electron, only the client keeps it from being deleted. */
let last: WeakRef<Notification> | null = null;

/** Uses the command line tool of libnotify, which waits until the user has answered. */
export class Notification extends EventEmitter {
  static isSupported = () => true;

  readonly #title: string;
  readonly #body: string;
  readonly #actions: string[];

  constructor({ title = "", body = "", actions = [] }: NotificationConstructorOptions = {}) {
    super();
    this.#title = title;
    this.#body = body;
    this.#actions = actions.map(({ text = "" }) => text);
  }

  show(): void {
    last = new WeakRef(this);
    const [title, body, actions] = [this.#title, this.#body, this.#actions];
    if (reportToTest({ type: "notification", title, body, actions })) {
      return;
    }
    const buttons = ["default=Open", ...actions.map((text, index) => `${index}=${text}`)];
    const options = ["--app-name=Tarnivex", ...buttons.map((button) => `--action=${button}`)];
    // The command line tool interprets backslashes.
    const tool = spawn("notify-send", [...options, "--", title, body.replaceAll("\\", "\\\\")], {
      stdio: ["ignore", "pipe", "ignore"],
    });
    tool.once("error", (failure) => console.warn("Could not show a notification:", failure.message));
    tool.stdout.on("data", (chunk) => {
      const answer = String(chunk).trim();
      this.answer(answer === "default" ? null : Number(answer));
    });
    tool.once("close", () => this.emit("close", new ShellEvent()));
    tool.unref();
  }

  /** Acts as if the user had clicked a button, or the notification itself. */
  answer(action: number | null): void {
    if (action === null) {
      this.emit("click", new ShellEvent());
    } else {
      this.emit("action", Object.assign(new ShellEvent(), { actionIndex: action }), action);
    }
  }
}

Notification satisfies new (
  ...args: never[]
) => Part<ElectronNotification, "on" | "once" | "show">;

function collectGarbage(): void {
  setFlagsFromString("--expose-gc");
  runInNewContext("gc")();
}

/**
 * Acts as if the user had answered in the notification centre. As on Windows, the pop-up has disappeared before that,
 * and nothing happens unless the client has kept the notification.
 */
export async function answerLastNotification(action: number | null): Promise<void> {
  last?.deref()?.emit("close", Object.assign(new ShellEvent(), { reason: "timedOut" }));
  // What a weak reference has returned is kept until the current task has ended.
  await setImmediate();
  collectGarbage();
  last?.deref()?.answer(action);
}
