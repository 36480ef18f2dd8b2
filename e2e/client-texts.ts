import type { Page } from "playwright-core";
import { inject } from "vitest";
import type { TestProject } from "vitest/node";
import { collectKeys, scanSources } from "../scripts/texts/collect.mjs";
import { textOf } from "../scripts/texts/words.mjs";

declare module "vitest" {
  interface ProvidedContext {
    /** All English texts that the client can translate. */
    texts: string[];
  }
}

/** Collects the client's texts once, before all tests. */
export default async function setup({ provide }: TestProject): Promise<void> {
  provide(
    "texts",
    (await collectKeys(scanSources())).map(({ key }) => textOf(key)),
  );
}

const MARK = "Text: ";

/** Runs before the page's own script: logs each text that is looked up, and keeps the translations in `shownTexts`. */
export const NOTE_TEXTS = `{
  const noted = new Set();
  window.shownTexts = new Set();
  window.noteText = (text, translated) => {
    // A text with a value in it may contain what a user wrote.
    if (!text.includes("{{")) {
      window.shownTexts.add(translated);
    }
    if (!noted.has(text)) {
      noted.add(text);
      console.debug(${JSON.stringify(MARK)} + text);
    }
  };
}`;

/** Reports each text on the page that no catalog can contain, because no call of `t` or `msg` spells it out. */
export function onUnknownText(page: Page, report: (text: string) => void): void {
  const known = new Set(inject("texts"));
  page.on("console", (message) => {
    const text = message.text();
    if (message.type() === "debug" && text.startsWith(MARK) && !known.has(text.slice(MARK.length))) {
      report(text.slice(MARK.length));
    }
  });
}
