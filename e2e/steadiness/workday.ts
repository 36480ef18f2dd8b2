import { type Task, taskSchema } from "@shared/productivity/tasks";
import type { Locator, Page } from "playwright-core";
import { expect } from "vitest";
import { type Client, chooseInUserMenu, type Desk, NORA, openDesk, showTasks, signIn } from "../client";
import { openTask, replaceTasks, taskElement, taskPane } from "../task-steps";
import { type Deed, Ledger } from "./ledger";

/** Is written on and commented all day. */
export const PLAN = "Plan the tour";
/** The second account on the device. All its titles hold its mark, and no other's do. */
export const NORAS_TASK = "Nora’s own errand";
const NORAS = { menu: "Account menu for nora", mark: "Nora’s" };

const newTitle = (page: Page) => page.getByLabel("New task title");
const newComment = (page: Page) => taskPane(page).getByRole("combobox", { name: "Comment" });
const planIn = (stored: readonly Task[]) => stored.find(({ title }) => title === PLAN);

/** Sends a text once more if its field holds it again. */
async function sendAgain(field: Locator, text: string): Promise<boolean> {
  const isBack = await field.evaluateAll(
    (inputs, text) => inputs.some((input) => "value" in input && input.value === text),
    text,
  );
  if (isBack) {
    await field.press("Enter");
  }
  return isBack;
}

/** One user at one desk, who does everything through the window and writes it into a ledger. */
export class Workday {
  readonly ledger = new Ledger();
  /** Made at the last check, to be completed during the next fault. */
  chore = "Chore 0";
  #count = 0;

  private constructor(
    readonly desk: Desk,
    public client: Client,
  ) {}

  /** Ends with both accounts saved, and the first before its tasks. */
  static async begin(): Promise<Workday> {
    const desk = await openDesk();
    const day = new Workday(desk, await desk.start());
    const { page } = day;
    await page.getByRole("button", { name: "Log in", exact: true }).waitFor();
    await signIn(page, desk.user);
    await showTasks(page);
    await replaceTasks(page, [PLAN, "Elsewhere 0", day.chore]);
    await page.evaluate((user) => window.auth.register(user), NORA);
    await showTasks(page, "No tasks yet");
    await replaceTasks(page, [NORAS_TASK]);
    await day.ledger.watch(page, NORAS);
    await day.switchTo("Maja");
    await day.showPlan();
    return day;
  }

  get page(): Page {
    return this.client.page;
  }

  get service(): Desk["service"] {
    return this.desk.service;
  }

  /** Starts the client again after a fault has ended it. */
  async restart(options?: Parameters<Desk["start"]>[0]): Promise<void> {
    this.client = await this.desk.start(options);
    await this.goOn();
  }

  /** In a client that has just started. */
  async goOn(): Promise<void> {
    await this.ledger.watch(this.page, NORAS);
    await this.showPlan();
  }

  /** The list, with the plan open beside it. */
  async showPlan(): Promise<void> {
    if (!(await this.page.getByRole("complementary", { name: PLAN }).isVisible())) {
      // After a restart the plan may come back by itself, and its title stands in more than one place.
      await showTasks(this.page, "Elsewhere");
      await openTask(this.page, PLAN);
    }
  }

  /** Over writes that have no answer yet, the user is asked first. */
  async switchTo(name: "Maja" | "nora", { isAsked = false } = {}): Promise<void> {
    await chooseInUserMenu(this.page, new RegExp(`^Switch to ${name}`));
    if (isAsked) {
      await this.page.getByRole("alertdialog").getByRole("button", { name: "Discard" }).click();
    }
    await this.page.getByRole("button", { name: `Account menu for ${name}` }).waitFor();
  }

  /** Asked behind the client's back. */
  async stored(email = this.desk.user.email): Promise<Task[]> {
    const records = await this.service.owned({ collection: "tasks", email });
    const tasks = records.map((record) => taskSchema.parse(record));
    return tasks.filter(({ lifeContext, teamId, archivedAt }) => lifeContext === "personal" && !teamId && !archivedAt);
  }

  /** One of each kind, without waiting for the service. */
  async work(): Promise<void> {
    await this.make();
    await this.edit();
    await this.comment();
    await this.complete();
  }

  /** Until the last of it, the text that saves itself, has failed too. */
  async workInVain(): Promise<void> {
    await this.work();
    await this.page.locator(".ui-sync__alert").waitFor();
  }

  async waitUntilStored(): Promise<void> {
    await expect.poll(async () => this.ledger.missingIn(await this.stored()).map(({ name }) => name)).toEqual([]);
  }

  async waitUntilHeld(requests = 1): Promise<void> {
    await expect.poll(async () => (await this.service.countHeld()).count).toBeGreaterThanOrEqual(requests);
  }

  async make(title = this.#next("Task")): Promise<Deed> {
    const { page } = this;
    if (!(await newTitle(page).isVisible())) {
      await page.getByRole("button", { name: "Add task to Today" }).click();
    }
    await expect.poll(() => newTitle(page).inputValue()).toBe("");
    await newTitle(page).fill(title);
    await newTitle(page).press("Enter");
    return this.ledger.note({
      name: `the new task "${title}"`,
      countIn: (stored) => stored.filter((task) => task.title === title).length,
      takeUpAgain: (page) => sendAgain(newTitle(page), title),
    });
  }

  /** It saves itself, so there is nothing to take up again. */
  async edit(line = this.#next("Line")): Promise<Deed> {
    const field = taskPane(this.page).getByLabel("Task description");
    await field.press("Control+End");
    await field.pressSequentially(`${line}. `);
    return this.ledger.note({
      name: `"${line}" in the description`,
      countIn: (stored) => (planIn(stored)?.description ?? "").split(`${line}.`).length - 1,
    });
  }

  async comment(text = this.#next("Comment")): Promise<Deed> {
    await newComment(this.page).fill(text);
    await newComment(this.page).press("Enter");
    return this.ledger.note({
      name: `the comment "${text}"`,
      countIn: (stored) => planIn(stored)?.comments.filter((comment) => comment.text === text).length ?? 0,
      takeUpAgain: (page) => sendAgain(newComment(page), text),
    });
  }

  async complete(title = this.chore): Promise<Deed> {
    const box = (page: Page) => taskElement(page, title).getByLabel("Mark as done");
    await box(this.page).click();
    return this.ledger.note({
      name: `completing "${title}"`,
      countIn: (stored) => stored.filter((task) => task.title === title && task.status === "done").length,
      // In one step: the row may go at any moment. A box that isn't empty plays the burst of a tick that holds.
      takeUpAgain: (page) =>
        box(page).evaluateAll(([tick]) => {
          const isBack = tick instanceof HTMLElement && tick.childElementCount === 0;
          if (isBack) {
            tick.click();
          }
          return isBack;
        }),
    });
  }

  async makeChore(): Promise<Deed> {
    this.chore = this.#next("Chore");
    return this.make(this.chore);
  }

  /** As from another device of the same user. */
  async changeElsewhere(): Promise<void> {
    const id = (await this.stored()).find(({ title }) => title.startsWith("Elsewhere"))?.id ?? "";
    await this.service.change({ collection: "tasks", id, changes: { title: this.#next("Elsewhere") } });
  }

  #next(kind: string): string {
    this.#count += 1;
    return `${kind} ${this.#count}`;
  }
}
