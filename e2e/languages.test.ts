import type { Catalog } from "@shared/i18n/create-i18n";
import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import { failures } from "../local-service/controls";
import { messageWith, sendMessage, showChannel } from "./channels";
import { openDesk, showTasks } from "./client";
import { showRoute } from "./controls";
import { showPanel } from "./settings";
import { storedTask } from "./task-steps";

const catalogOf = async (language: string): Promise<Catalog> =>
  (await import(`../locales/${language}.json`, { with: { type: "json" } })).default;

const RUSSIAN_ONLY = /^[^A-Za-z]*[а-яё][^A-Za-z]*$/i;

/** Sets the language for the next start or reload of the page. */
const chooseAtStart = (page: Page, language: string) =>
  page.evaluate((code) => localStorage.setItem("tarnivex.language", code), language);

it("switches to German as soon as it is chosen, and starts in German afterwards", async () => {
  const german = await catalogOf("de");
  const desk = await openDesk();
  const client = await desk.startSignedIn();
  const { page } = client;
  await showPanel(page, "preferences");
  await page.evaluate(() => Object.assign(window, { isSamePage: true }));
  await page.getByRole("combobox", { name: "Language" }).click();
  await page.getByRole("option", { name: "Deutsch" }).click();
  await page.getByText(german.Saved ?? "", { exact: true }).waitFor();
  await page.getByRole("button", { name: german.Preferences, exact: true }).waitFor();
  await page.locator(".page-head", { hasText: german.Preferences }).waitFor();
  expect(await page.evaluate(() => "isSamePage" in window)).toBe(true);
  // The window is closed properly, because a killed client could lose the setting.
  await page.getByRole("button", { name: german.Close, exact: true }).click();
  await client.ended;

  const next = await desk.start();
  await next.page.getByRole("button", { name: german.Preferences, exact: true }).waitFor();
  // The first screen is already German, not English and then translated.
  expect(await next.page.evaluate(() => window.shownTexts?.has("Preferences"))).toBe(false);
});

it("stores a date and hours as they are written in German, also on an English system", async () => {
  const german = await catalogOf("de");
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await chooseAtStart(page, "de");
  await page.reload();
  await showTasks(page);
  await page.locator("#boot-splash").waitFor({ state: "detached" });
  await page.keyboard.press("c");
  const dialog = page.getByRole("dialog", { name: german["New task"] });
  const title = "Call Elsa the day after tomorrow";
  await dialog.locator("#task-form-title").fill(title);
  await dialog.locator("#task-form-due-date").fill("5.3.2027");
  await page.keyboard.press("Enter");
  await dialog.getByRole("button", { name: german["More fields"] }).click();
  await dialog.locator("input[type=number]").click();
  await page.keyboard.type("2,5");
  await page.keyboard.press("Control+Enter");
  const dueDate = new Date("2027-03-05T00:00").toISOString();
  await expect.poll(() => storedTask(page, title)).toMatchObject({ dueDate, estimateHours: 2.5 });
});

it("shows a wrong password and a failed load in Russian", async () => {
  const russian = await catalogOf("ru");
  const desk = await openDesk();
  const { page } = await desk.start();
  await page.locator("input[type=password]").waitFor();
  await chooseAtStart(page, "ru");
  await page.reload();
  const signIn = async (password: string) => {
    await page.locator("input[type=email]").fill(desk.user.email);
    await page.locator("input[type=password]").clear();
    await page.locator("input[type=password]").pressSequentially(password);
    await page.getByRole("button", { name: russian["Log in"], exact: true }).click();
  };
  await signIn("not the password");
  expect(await page.getByRole("alert").first().innerText()).toMatch(RUSSIAN_ONLY);

  await desk.service.interfere({ request: "GET /tasks", failure: failures.unavailable, times: 100 });
  await signIn(desk.user.password);
  await page.locator("#main-content").waitFor();
  await showRoute(page, "/home/tasks");
  const failure = page.locator("#main-content").getByRole("alert").first();
  expect((await failure.innerText()).replaceAll("Tarnivex", "")).toMatch(RUSSIAN_ONLY);
});

it("begins a Hebrew title on the right, also where it is cut off or beside a time", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  const title = `דנה Priya ${"אתמול ".repeat(20)}`;
  await desk.service.changeAll({ collection: "tasks", changes: { title, dueDate: new Date().toISOString() } });
  for (const route of ["/home/tasks", "/home", "/home/calendar", "/home/calendar?mode=day"]) {
    await showRoute(page, route);
    const shown = page.locator("#main-content").getByText("דנה Priya").filter({ visible: true }).first();
    await shown.waitFor();
    const [beginning, name, end] = await shown.evaluate((element) => {
      const rightOf = (index: number) => {
        const letter = document.createRange();
        letter.setStart(element.firstChild ?? element, index);
        letter.setEnd(element.firstChild ?? element, index + 1);
        return letter.getBoundingClientRect().right;
      };
      return [rightOf(0), rightOf(4), element.closest("button, .tm-row")?.getBoundingClientRect().right ?? 0];
    });
    expect(beginning, route).toBeGreaterThan(name);
    expect(beginning, route).toBeLessThanOrEqual(end);
  }
});

it("begins a Hebrew message on the right, also with a mention", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await showChannel(page, "launch-plan");
  await sendMessage(page, "@priya דנה שילמה");
  const paragraph = messageWith(page, "דנה").locator(".markdown p");
  const mention = await paragraph.locator(".mention-text").boundingBox();
  const message = await paragraph.boundingBox();
  expect(mention?.x).toBeGreaterThan((message?.x ?? 0) + (message?.width ?? 0) / 2);
});
