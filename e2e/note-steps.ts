import type { Page } from "playwright-core";
import { expect } from "vitest";
import type { Desk } from "./client";
import { showRoute } from "./controls";

export const noteBody = (page: Page) => page.getByRole("textbox", { name: "Note body" });
export const noteTitle = (page: Page) => page.getByRole("textbox", { name: "Note title" });
export const noteRow = (page: Page, title: string) => page.locator("[data-note-id]", { hasText: title });

export async function showNotes(page: Page): Promise<void> {
  await showRoute(page, "/home/notes");
  await noteBody(page).waitFor();
}

export async function openNote(page: Page, title: string): Promise<void> {
  await noteRow(page, title).click();
  await expect.poll(() => noteTitle(page).inputValue()).toBe(title);
}

export async function typeAtEnd(page: Page, text: string): Promise<void> {
  await noteBody(page).click();
  await page.keyboard.press("Control+End");
  await page.keyboard.type(text);
}

export const notesTitled = async ({ service, user }: Desk, title: string) =>
  (await service.owned({ collection: "notes", email: user.email })).filter((note) => note.title === title);

/** Waits for the note's stored text to match the assertion that follows. */
export const expectStoredBody = (desk: Desk, title: string) =>
  expect.poll(async () => (await notesTitled(desk, title))[0]?.bodyHtml);

export const countRequests = async ({ service }: Desk, method: string): Promise<number> =>
  (await service.requests()).filter((request) => request.method === method && request.path.startsWith("/notes")).length;
