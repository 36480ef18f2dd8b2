import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { type LocaleCode, SOURCE_LOCALE, SUPPORTED_LOCALES } from "@shared/i18n/locales";
import type { CDPSession, Page } from "playwright-core";
import { expect, it } from "vitest";
import { findSeriousFaults } from "../accessibility";
import { type Client, type Desk, openDesk, showTasks, signIn } from "../client";
import { settle } from "../controls";
import { LOOKS, wear } from "./looks";
import { findCutOff } from "./overflow";

const folder = process.env.TARNIVEX_SCREENS ?? "screens";

export interface Walk extends Client {
  desk: Desk;
  /** Takes a picture in both themes. If it isn't accessible or something is cut off, the walk fails at its end. */
  picture(name: string): Promise<void>;
  reload(): Promise<void>;
}

type WalkOptions = NonNullable<Parameters<Desk["start"]>[0]> & {
  /** Begins at the sign-in page instead of the tasks. */
  signedOut?: boolean;
};

/** Starts a client for each look and leads it through some screens. */
export function walk(name: string, steps: (walk: Walk) => Promise<void>, options: WalkOptions = {}): void {
  for (const look of LOOKS) {
    it(`${name} @${look.name}`, async () => {
      const desk = await openDesk();
      const client = await desk.start(options);
      const { page } = client;
      await page.locator("#root > *").first().waitFor({ state: "attached" });
      const devtools = await wear(page, look);
      const splashGone = () => page.locator("#boot-splash").waitFor({ state: "detached" });
      const reload = () => page.reload().then(splashGone);
      await splashGone();
      if (!options.signedOut) {
        await signIn(page, desk.user);
        await showTasks(page);
      }
      await steps({
        ...client,
        desk,
        reload,
        async picture(screen) {
          const name = `${screen}-${look.name}`;
          await picture(page, devtools, name);
          // In a wide window, every language has enough room.
          if (look.width < 1000) {
            await checkLanguages(page, name);
          }
        },
      });
    });
  }
}

/** The languages with the longest words, and one in another script. `TARNIVEX_LANGUAGES=all` checks all of them. */
const LONG_LANGUAGES = ["de", "ru", "ja"] as const;
const LANGUAGES =
  process.env.TARNIVEX_LANGUAGES === "all"
    ? SUPPORTED_LOCALES.map(({ code }) => code).filter((code) => code !== SOURCE_LOCALE)
    : LONG_LANGUAGES;

export async function picture(page: Page, devtools: CDPSession, name: string): Promise<void> {
  mkdirSync(folder, { recursive: true });
  for (const theme of ["dark", "light"]) {
    await page.evaluate((value) => document.documentElement.setAttribute("data-theme", value), theme);
    await settle(page);
    // Playwright's own screenshot would reset the window's zoom.
    const { data } = await devtools.send("Page.captureScreenshot");
    writeFileSync(join(folder, `${name}-${theme}.png`), data, "base64");
    expect.soft(await findSeriousFaults(page), `${name}-${theme}`).toEqual([]);
  }
  expect.soft(await findCutOff(page), name).toEqual([]);
}

async function checkLanguages(page: Page, name: string): Promise<void> {
  for (const language of LANGUAGES) {
    await showLanguage(page, language);
    expect.soft(await findCutOff(page), `${name} in ${language}`).toEqual([]);
  }
  await showLanguage(page, SOURCE_LOCALE);
}

async function showLanguage(page: Page, code: LocaleCode): Promise<void> {
  await page.evaluate(async (locale) => {
    await window.showLocale?.(locale);
    // A popover that has grown gets its new position in the next frame.
    await new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)));
    // The first text in another script loads its font, and is wider until then.
    await document.fonts.ready;
  }, code);
  await settle(page);
}
