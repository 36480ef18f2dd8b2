/*
 * Adds connections to the outside world: calendar accounts, GitHub links on one task and a video
 * meeting on another. The accounts are inserted, whereas the links change tasks that are already
 * stored, so the tasks have to be seeded first. A task that isn't found is passed over.
 */
import { calendarAccounts } from "../domains/calendars";
import { tasks } from "../domains/task-records";
import { newId } from "../ids";
import { ITEMS, LOST_ITEM, linkTo } from "../outside/github-content";
import { refuse } from "../refusal";
import type { Service } from "../state";
import { pastDay } from "./days";
import { findPerson, MAJA } from "./people";

export const TASK_WITH_CODE = "Test the rental app on the quay";
export const TASK_WITH_MEETING = "Brief the weekend helpers";

/**
 * Maja can create meetings with the account from `integrations.ts`. With each of these she can't, for another reason.
 */
const CALENDAR_ACCOUNTS = [
  { provider: "google_calendar", accountEmail: "maja.lindqvist@example.com", access: "read" },
  { provider: "google_calendar", accountEmail: "maja@sundayriders.example", health: "reauth_required" },
  { provider: "microsoft_calendar", accountEmail: "maja.lindqvist@example.org", supportsMeetings: false },
];

/**
 * Numbers that match nothing in `ITEMS` are dropped silently, and the links follow the order of
 * `ITEMS`, not this one.
 */
const LINKED_NUMBERS = [41, 36, 14];

/**
 * Gives the whole row, which `tasks.change` needs, and not just the record. A title that isn't
 * found ends in a 404 refusal.
 */
export const findTaskTitled = (service: Service, title: string) =>
  tasks.all(service).find(({ record }) => record.title === title) ?? refuse(404, "TASK_NOT_FOUND");

export function seedTaskLinks(service: Service): void {
  const mine = { owner: findPerson(service, MAJA).id, team: null };
  // The account is spread after these values, so the one field it names wins. The first account,
  // for instance, is active and supports meetings, but has "read" as its access.
  const usual = { health: "active", access: "readwrite", supportsMeetings: true, connectedAt: pastDay(-25, "19:00") };
  for (const account of CALENDAR_ACCOUNTS) {
    calendarAccounts.insert(service, mine, { ...usual, ...account });
  }

  const live = ITEMS.filter(({ number }) => LINKED_NUMBERS.includes(number)).map(linkTo);
  const meeting = { provider: "zoom", joinUrl: "https://zoom.us/j/5550142857", source: "manual" };
  // Keyed by task title, so that one pass over all tasks finds both. The lost item is added last
  // and marked as stale.
  const links: Record<string, object> = {
    [TASK_WITH_CODE]: { githubLinks: [...live, { ...linkTo(LOST_ITEM), stale: true }] },
    [TASK_WITH_MEETING]: { meetingLinks: [{ ...meeting, id: newId(), createdAt: pastDay(-1, "09:20") }] },
  };
  // In an older data file, either task may have been deleted.
  for (const row of tasks.all(service)) {
    // Undefined for tasks with other titles, which stay untouched.
    const changes = links[row.record.title];
    if (changes) {
      tasks.change(service, row, changes);
    }
  }
}
