// @vitest-environment jsdom
import { expect, it, onTestFinished } from "vitest";
import { showLocale } from "../../../base/language";
import { formatTemplateApplySummary } from "./apply-summary";

it.each([
  ["en", 2, 1, "1 project and 2 tasks and 1 routine"],
  ["en", 0, 0, "1 project"],
  ["de", 1, 3, "1 Projekt und 1 Aufgabe und 3 Routinen"],
  ["ru", 5, 0, "проект (1) и задачи (5)"],
] as const)("sums up in %s that applying creates %i tasks and %i routines", async (locale, tasks, routines, text) => {
  onTestFinished(() => showLocale("en"));
  await showLocale(locale);
  expect(formatTemplateApplySummary({ projectCount: 1, taskCount: tasks, routineCount: routines })).toBe(text);
});
