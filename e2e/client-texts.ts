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

/**
 * Runs before the page's own script: logs the texts that are looked up, and keeps the translations in `shownTexts`. The
 * texts are logged together, because each message passes through three processes.
 */
export const NOTE_TEXTS = `{
  const noted = new Set();
  let unsent = [];
  const send = () => {
    console.debug(${JSON.stringify(MARK)} + JSON.stringify(unsent));
    unsent = [];
  };
  window.shownTexts = new Set();
  window.noteText = (text, translated) => {
    // A text with a value in it may contain what a user wrote.
    if (!text.includes("{{")) {
      window.shownTexts.add(translated);
    }
    if (!noted.has(text)) {
      noted.add(text);
      if (unsent.push(text) === 1) {
        queueMicrotask(send);
      }
    }
  };
}`;

/** Reports each text on the page that no catalog can contain, because no call of `t` or `msg` spells it out. */
export function onUnknownText(page: Page, report: (text: string) => void): void {
  const known = new Set(inject("texts"));
  page.on("console", (message) => {
    const text = message.text();
    if (message.type() === "debug" && text.startsWith(MARK)) {
      const shown: string[] = JSON.parse(text.slice(MARK.length));
      shown.filter((each) => !known.has(each)).forEach(report);
    }
  });
}
