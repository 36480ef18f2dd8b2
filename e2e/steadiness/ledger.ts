import type { Task } from "@shared/productivity/tasks";
import type { Page } from "playwright-core";

/** Something that the user did. */
export interface Deed {
  /** For the message of a failure. */
  name: string;
  /** How often the service has it. */
  countIn(stored: readonly Task[]): number;
  /** If the screen has given it back to the user, does it again the way they would, and answers true. */
  takeUpAgain?(page: Page): Promise<boolean>;
}

/** What the user did all day, and what they were shown. */
export class Ledger {
  deeds: Deed[] = [];
  /** Those since the last check. */
  recent: Deed[] = [];
  /** The failures that the screen has told of since the last check. */
  told: string[] = [];
  /** What was on screen in another account than its own. */
  strays: string[] = [];

  note(deed: Deed): Deed {
    this.deeds.push(deed);
    this.recent.push(deed);
    return deed;
  }

  turnPage(): void {
    this.recent = [];
    this.told = [];
  }

  /** For what a fault may take with it, or a later deed has undone. */
  strike(deed: Deed): void {
    this.deeds = this.deeds.filter((other) => other !== deed);
  }

  missingIn(stored: readonly Task[]): Deed[] {
    return this.deeds.filter((deed) => deed.countIn(stored) === 0);
  }

  /** Looks at every frame that changes something: a toast or a stray row may be gone by the time of the check. */
  async watch(page: Page, other: { menu: string; mark: string }): Promise<void> {
    await page.exposeFunction("noteInLedger", (list: "told" | "strays", text: string) => this[list].push(text));
    await page.evaluate(({ menu, mark }) => {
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
        for (const { textContent } of document.querySelectorAll("[data-task-id], .detail-pane")) {
          if (textContent && textContent.includes(mark) !== isOther) {
            note("strays", textContent);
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
