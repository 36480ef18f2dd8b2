import { expect, it } from "vitest";
import { reuseUnchanged } from "./reuse-unchanged";

const MINUTE_MS = 60_000;

it.each([
  ["an old copy of the service", 0, "newer"],
  ["a service that has restored it, or has set its clock back", 15 * MINUTE_MS, "older"],
])("takes an older version of a record for %s", (_, minutesAgoMs, title) => {
  const version = (title: string, agoMs: number) => ({
    id: "a",
    title,
    updatedAt: new Date(Date.now() - minutesAgoMs - agoMs).toISOString(),
  });
  const [shown] = reuseUnchanged([version("older", 1000)], [version("newer", 0)], ({ id }) => id);
  expect(shown?.title).toBe(title);
});
