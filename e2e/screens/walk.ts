import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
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
  /** Takes the page as it stands, light and dark, and fails the walk at its end if anything is amiss with it. */
  picture(name: string): Promise<void>;
  reload(): Promise<void>;
}

type WalkOptions = NonNullable<Parameters<Desk["start"]>[0]> & {
  /** Begins at the sign-in page instead of among the user's tasks. */
  signedOut?: boolean;
};

/** Leads a client of its own through some screens, once in every look. */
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
      await steps({ ...client, desk, reload, picture: (screen) => picture(page, devtools, `${screen}-${look.name}`) });
    });
  }
}

export async function picture(page: Page, devtools: CDPSession, name: string): Promise<void> {
  mkdirSync(folder, { recursive: true });
  for (const theme of ["dark", "light"]) {
    await page.evaluate((value) => document.documentElement.setAttribute("data-theme", value), theme);
    await settle(page);
    // Playwright's own screenshot would take the window's zoom away.
    const { data } = await devtools.send("Page.captureScreenshot");
    writeFileSync(join(folder, `${name}-${theme}.png`), data, "base64");
    expect.soft(await findSeriousFaults(page), `${name}-${theme}`).toEqual([]);
  }
  expect.soft(await findCutOff(page), name).toEqual([]);
}
