import { expect, it } from "vitest";
import { localIso, makeTask } from "../../../testing/tasks";
import { groupTasksByDueDay } from "./model";
import { mergeTasksByContext, sortByDueDate } from "./overlay";
import { overlayChoiceFromSources, parseCalendarOverlaySources } from "./overlay-choice";

it("lists a day's tasks of both workspaces by due date and title, each of them once", () => {
  const due = (title: string, when?: string) => makeTask({ title, dueDate: when ? localIso(when) : null });
  const twice = due("Bank", "2025-03-12");
  const merged = mergeTasksByContext(
    [due("Someday"), due("Call", "2025-03-12 09:00"), twice],
    [due("Dust", "2025-03-12 23:59"), due("apples", "2025-03-12"), twice],
  );
  const day = sortByDueDate(groupTasksByDueDay(merged).get("2025-03-12") ?? []);
  expect(day.map(({ title }) => title)).toEqual(["apples", "Bank", "Dust", "Call"]);
});

it.each([
  [undefined, "both"],
  ["business", "both"],
  [{ personal: false }, "business"],
  [{ personal: 0, business: false }, "personal"],
  [{ personal: false, business: false }, "both"],
])("reads the stored choice %j as %s", (stored, choice) =>
  expect(overlayChoiceFromSources(parseCalendarOverlaySources(stored))).toBe(choice),
);
