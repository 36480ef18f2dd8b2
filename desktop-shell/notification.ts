import { spawn } from "node:child_process";
import { EventEmitter } from "node:events";
import type { Notification as ElectronNotification, NotificationConstructorOptions } from "electron";
import { reportToTest } from "./controls";
import { ShellEvent } from "./event";
import type { Part } from "./part";

/** The latest notification, which a test can answer. */
let last: Notification | null = null;

/**
 * Escapes the text, because notification servers read it as markup, and the command line tool interprets backslashes.
 */
const asMarkup = (text: string) =>
  text.replaceAll("&", "&amp;").replaceAll("<", "&lt;").replaceAll(">", "&gt;").replaceAll("\\", "\\\\");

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
    last = this;
    const [title, body, actions] = [this.#title, this.#body, this.#actions];
    if (reportToTest({ type: "notification", title, body, actions })) {
      return;
    }
    const buttons = ["default=Open", ...actions.map((text, index) => `${index}=${text}`)];
    const options = ["--app-name=Tarnivex", ...buttons.map((button) => `--action=${button}`)];
    const tool = spawn("notify-send", [...options, "--", title, asMarkup(body)], {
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

export const answerLastNotification = (action: number | null): void => last?.answer(action);
