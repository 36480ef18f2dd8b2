import { capitalize } from "@shared/common/capitalize";
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { findChannel } from "../channels";
import { type Client, chooseInUserMenu, type Desk, NORA, openDesk, showTasks, signIn } from "../client";
import { openTask, replaceTasks } from "../task-steps";
import { ACTIONS, type ActionName, PACKING, PLAN } from "./actions";
import { type Deed, Ledger } from "./ledger";
import { readStored, type Stored } from "./stored";

/** Nora has the second account on the device. Only her texts contain "Nora’s", so any shown to Maja are noticed. */
export const NORAS_TASK = "Nora’s own errand";
const NORAS = { menu: "Account menu for nora", mark: "Nora’s" };

const TASK_WORK: ActionName[] = ["task", "description", "comment", "completion"];
/** Work that is done on pages other than the tasks. */
const ERRANDS: ActionName[] = ["note", "journal", "message", "habit", "paragraph"];
/** How many errands are done during each fault. They take turns to save time; `THOROUGH=1` does all of them. */
const ERRANDS_AT_ONCE = process.env.THOROUGH ? ERRANDS.length : 2;

/** A user who works in the window during all faults. A ledger notes what they do. */
export class Workday {
  readonly ledger = new Ledger();
  /** A task that was added at the last check and is completed during the next fault. */
  chore = "Chore 0";
  /** The address of the channel for the user's messages. */
  channel = "";
  /** Everything that Nora had at the start, to check that it stays as it was. */
  norasOwn: Stored | undefined;
  readonly #counts = new Map<string, number>();
  readonly #errands = [...ERRANDS];

  private constructor(
    readonly desk: Desk,
    public client: Client,
  ) {}

  /** Prepares both accounts and returns with the first one's tasks on screen. */
  static async begin(): Promise<Workday> {
    const desk = await openDesk();
    const day = new Workday(desk, await desk.start());
    const { page, service } = day;
    await page.getByRole("button", { name: "Log in", exact: true }).waitFor();
    await signIn(page, desk.user);
    await showTasks(page);
    await replaceTasks(page, [PLAN, "Elsewhere 0", day.chore]);
    await addNote(page, PACKING);
    await service.addMany({
      collection: "habits",
      email: desk.user.email,
      count: 30,
      record: { title: "Habit {n}", color: "#2563eb", frequency: "daily", targetCount: 1, archived: false },
    });
    day.channel = (await findChannel(page, "workshop-floor")).route;

    await page.evaluate((user) => window.auth.register(user), NORA);
    await showTasks(page, "No tasks yet");
    await replaceTasks(page, [NORAS_TASK]);
    await addNote(page, "Nora’s own note");
    await page.evaluate(async () => {
      await window.habits.create({ title: "Nora’s own habit", color: "#2563eb" });
      const reflections = { [new Date().toISOString().slice(0, 10)]: "Nora’s own day" };
      await window.planningPrefs.patch({ reflections });
    });
    day.norasOwn = await day.stored(NORA.email);

    await day.ledger.watch(page, NORAS);
    await day.switchTo("Maja");
    await day.lookRound();
    return day;
  }

  /** Opens every page once, because a page that has never been loaded can't be used during a fault. */
  async lookRound(): Promise<void> {
    for (const name of ERRANDS) {
      await ACTIONS[name].show(this);
    }
    await this.showPlan();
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

  /** Prepares a client that has just started for the next work. */
  async goOn(): Promise<void> {
    await this.ledger.watch(this.page, NORAS);
    await this.showPlan();
  }

  /** Shows the task list with the tour's task open beside it. */
  async showPlan(): Promise<void> {
    if (!(await this.page.getByRole("complementary", { name: PLAN }).isVisible())) {
      // After a restart the task may already be open, with its title in several places, so this waits for another one.
      await showTasks(this.page, "Elsewhere");
      await openTask(this.page, PLAN);
    }
  }

  /** Switches the account. With `isAsked`, the client first asks because some writes have no answer yet. */
  async switchTo(name: "Maja" | "nora", { isAsked = false } = {}): Promise<void> {
    await chooseInUserMenu(this.page, new RegExp(`^Switch to ${name}`));
    if (isAsked) {
      await this.page.getByRole("alertdialog").getByRole("button", { name: "Discard" }).click();
    }
    await this.page.getByRole("button", { name: `Account menu for ${name}` }).waitFor();
  }

  stored(email = this.desk.user.email): Promise<Stored> {
    return readStored(this.service, email);
  }

  async do(name: ActionName, words = name === "completion" ? this.chore : this.#next(name)): Promise<Deed> {
    const { show, act } = ACTIONS[name];
    await show(this);
    await act(this.page, words);
    return this.ledger.note(name, words);
  }

  /** Does all kinds of work among the tasks and the next errands, without waiting for the service. */
  async work(): Promise<void> {
    const errands = this.#errands.splice(0, ERRANDS_AT_ONCE);
    this.#errands.push(...errands);
    for (const name of [...TASK_WORK, ...errands]) {
      await this.do(name);
    }
    await this.showPlan();
  }

  /** Works until the last failure is shown, which is that of the description, as it saves itself after a pause. */
  async workInVain(): Promise<void> {
    await this.work();
    await this.page.locator(".ui-sync__alert").waitFor();
  }

  async waitUntilStored(): Promise<void> {
    await expect.poll(async () => this.ledger.missingIn(await this.stored())).toEqual([]);
  }

  async waitUntilHeld(requests = 1): Promise<void> {
    await expect.poll(async () => (await this.service.countHeld()).count).toBeGreaterThanOrEqual(requests);
  }

  async makeChore(): Promise<Deed> {
    this.chore = this.#next("chore");
    return this.do("task", this.chore);
  }

  /** Renames a task on the service, as another device of the user would. */
  async changeElsewhere(): Promise<void> {
    const id = (await this.stored()).tasks.find(({ title }) => title.startsWith("Elsewhere"))?.id ?? "";
    await this.service.change({ collection: "tasks", id, changes: { title: this.#next("elsewhere") } });
  }

  /** Numbers the texts: "Comment 1", "Comment 2" and so on. */
  #next(name: string): string {
    const count = (this.#counts.get(name) ?? 0) + 1;
    this.#counts.set(name, count);
    return `${capitalize(name)} ${count}`;
  }
}

const addNote = (page: Page, title: string) =>
  page.evaluate((title) => window.notes.create({ lifeContext: "personal", title }), title);
