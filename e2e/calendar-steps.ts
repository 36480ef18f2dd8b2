import type { Locator, Page } from "playwright-core";
import { expect } from "vitest";
import type { Desk } from "./client";

export const dayCell = (page: Page, day: string): Locator =>
  page.locator(`.cal-place[data-day="${day}"], .cal-feed [data-day="${day}"]`);

export const chip = (within: Page | Locator, title: string): Locator =>
  within.locator(".cal-event", { hasText: title });

/** The date, such as "2024-03-01", that is `days` from today in the page's time zone. */
export const dayFromToday = (page: Page, days = 0): Promise<string> =>
  page.evaluate((offset) => {
    const date = new Date();
    date.setDate(date.getDate() + offset);
    return date.toLocaleDateString("sv");
  }, days);

/** Replaces the calendars that the user's first Google account shows. */
export async function replaceCalendars(
  desk: Desk,
  calendars: Omit<Parameters<Desk["service"]["addCalendars"]>[0], "connectionId">,
) {
  const collection = "calendar-connections";
  const [account] = await desk.service.owned({ collection, email: desk.user.email });
  const connectionId = String(account?.id ?? expect.unreachable("No calendar account"));
  await desk.service.change({ collection, id: connectionId, changes: { selectedCalendarIds: [] } });
  await desk.service.addCalendars({ connectionId, ...calendars });
}

/** Plans this month with the first of the user's active goals and open personal tasks. */
export async function planMonth(page: Page, counts: { goals: number; tasks: number }): Promise<void> {
  const month = (await dayFromToday(page)).slice(0, 7);
  await page.evaluate(
    async ([monthKey, count]) => {
      const { goals } = await window.goals.list({ status: "active" });
      const { tasks } = await window.tasks.list({ lifeContext: "personal", status: "todo" });
      const focusGoalIds = goals.slice(0, count.goals).map(({ id }) => id);
      const priorityTaskIds = tasks.slice(0, count.tasks).map(({ id }) => id);
      await window.planningPrefs.patch({ monthlyPlans: { [monthKey]: { focusGoalIds, priorityTaskIds } } });
    },
    [month, counts] as const,
  );
}
