import { expect, it } from "vitest";
import { translateLabels } from "../../base/i18n";
import { formatSidebarCount } from "../../kit/sidebar-count";
import { countOpenTasks } from "./personal-nav";

it("translates only the labels and hints of the navigation", () => {
  const icon = <i title="kept" />;
  const table = { label: null, items: [{ id: "a", label: "a", hint: "b", icon }] };
  const translated = translateLabels(table, (text) => text.toUpperCase());
  expect(translated).toEqual({ label: null, items: [{ id: "a", label: "A", hint: "B", icon }] });
  expect(translated.items[0]?.icon).toBe(icon);
  expect(table.items[0]?.label).toBe("a");
});

it("counts what is neither done nor archived, up to 99", () => {
  const tasks = [
    { status: "todo", archivedAt: null },
    { status: "done", archivedAt: null },
    { status: "inprogress", archivedAt: "2026-01-05T08:00:00.000Z" },
  ] as const;
  expect(countOpenTasks(tasks)).toBe(1);
  expect([-1, 0, 1, 99, 100].map(formatSidebarCount)).toEqual([null, null, "1", "99", "99+"]);
});
