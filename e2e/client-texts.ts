import type { Page } from "playwright-core";
import { inject } from "vitest";
import type { TestProject } from "vitest/node";
import { collectKeys, scanSources } from "../scripts/texts/collect.mjs";

declare module "vitest" {
  interface ProvidedContext {
    /** Every text that the catalogs hold. */
    texts: string[];
  }
}

/** Runs once, before all tests. */
export default async function setup({ provide }: TestProject): Promise<void> {
  provide(
    "texts",
    (await collectKeys(scanSources())).map(({ key }) => key),
  );
}

const MARK = "Text: ";

/** Put in front of the page's script: tells each text that is asked for, and keeps what the page then shows. */
export const NOTE_TEXTS = `{
  const noted = new Set();
  window.shownTexts = new Set();
  window.noteText = (text, translated) => {
    // One with a value may contain what a user wrote.
    if (!text.includes("{{")) {
      window.shownTexts.add(translated);
    }
    if (!noted.has(text)) {
      noted.add(text);
      console.debug(${JSON.stringify(MARK)} + text);
    }
  };
}`;

/** Hears of each text that no catalog could hold, since no `t` or `msg` in the code has it. */
export function onUnknownText(page: Page, report: (text: string) => void): void {
  const known = new Set(inject("texts"));
  page.on("console", (message) => {
    const text = message.text();
    if (message.type() === "debug" && text.startsWith(MARK) && !known.has(text.slice(MARK.length))) {
      report(text.slice(MARK.length));
    }
  });
}
