import type { Page } from "playwright-core";
import { ACTIONS, type Action, type ActionName } from "./actions";
import type { Stored } from "./stored";

/** One piece of work that the user has done. */
export interface Deed {
  action: Action;
  words: string;
  /** Names the deed in the messages of failed checks. */
  name: string;
}

/** Everything that the user has done and the errors that they were shown. */
export class Ledger {
  deeds: Deed[] = [];
  /** The deeds since the last check. */
  recent: Deed[] = [];
  /** The errors that the screen has shown since the last check. */
  told: string[] = [];
  /** Texts of one account that were shown in the other. */
  strays: string[] = [];

  note(name: ActionName, words: string): Deed {
    const deed = { action: ACTIONS[name], words, name: `${name} "${words}"` };
    this.deeds.push(deed);
    this.recent.push(deed);
    return deed;
  }

  turnPage(): void {
    this.recent = [];
    this.told = [];
  }

  missingIn(stored: Stored): string[] {
    return this.deeds.filter(({ action, words }) => action.countIn(stored, words) === 0).map(({ name }) => name);
  }

  /** Looks at every change of the page, because what it searches for may be gone by the time of the check. */
  async watch(page: Page, other: { menu: string; mark: string }): Promise<void> {
    await page.exposeFunction("noteInLedger", (list: "told" | "strays", text: string) => this[list].push(text));
    await page.evaluate(({ menu, mark }) => {
      const PRIVATE = "[data-task-id], .detail-pane, [data-note-id], .habit-row, .msg__text, .ritual-journal textarea";
      const note = Reflect.get(window, "noteInLedger");
      const seen = new WeakSet<Element>();
      const look = () => {
        for (const alert of document.querySelectorAll("[role=alert]")) {
          if (!seen.has(alert)) {
            seen.add(alert);
            note("told", alert.textContent);
          }
        }
        const isOther = document.querySelector(`[aria-label="${menu}"]`) !== null;
        for (const element of document.querySelectorAll(PRIVATE)) {
          const text = element instanceof HTMLTextAreaElement ? element.value : element.textContent;
          if (text && text.includes(mark) !== isOther) {
            note("strays", text);
          }
        }
      };
      new MutationObserver(() => requestAnimationFrame(look)).observe(document, {
        childList: true,
        subtree: true,
      });
    }, other);
  }
}
