import { expect, it } from "vitest";
import { notificationPrefsSchema, updateNotificationPrefsRequestSchema } from "./notification-prefs";

const complaints = (update: object) =>
  updateNotificationPrefsRequestSchema
    .safeParse(update)
    .error?.issues.map((issue) => `${issue.path.join(".")}: ${issue.message}`) ?? [];

it.each([
  [{ types: { mention: { muted: true } } }, []],
  [{ quietHours: { start: "22:00" } }, []],
  [{ quietHours: { start: "00:00", end: "23:59" } }, []],
  [{ quietHours: { start: "22:00", end: "22:00" } }, ["quietHours.end: start and end must differ"]],
  [{ quietHours: { start: "24:00" } }, ["quietHours.start: Use HH:mm (24h)"]],
  [{ quietHours: { start: "7:30" } }, ["quietHours.start: Use HH:mm (24h)"]],
  [{ categories: {} }, ["categories: categories must include at least one known category"]],
  [{}, [": Provide at least one preference to update"]],
])("checks a change of the preferences: %j", (update, expected) => {
  expect(complaints(update)).toEqual(expected);
});

it("refuses a category that does not exist", () => {
  expect(complaints({ categories: { weather: true } })).not.toEqual([]);
});

it("accepts notification settings that name only some categories", () => {
  const types = notificationPrefsSchema.shape.types;
  expect(types.parse({ system: { muted: false, email: true } })).toEqual({ system: { muted: false, email: true } });
  expect(types.safeParse({ weather: { muted: false, email: true } }).success).toBe(false);
});
