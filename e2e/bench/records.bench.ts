/*
 * Times how long reading an answer of 5,000 tasks takes with the schema's check and without it, as
 * the median of 21 runs each.
 */
import { taskListResponseSchema } from "@shared/productivity/tasks";
import { it } from "vitest";
import { openDesk } from "../client";
import { median, printTable, ratio } from "./figures";

it("reads records", async () => {
  const { page, end } = await (await openDesk()).startSignedIn();
  const { tasks } = await page.evaluate(() => window.tasks.list({ lifeContext: "personal" }));
  // The app is ended first, so that it doesn't take processor time from the measurement.
  await end();
  const text = JSON.stringify({ tasks: Array.from({ length: 5000 }, (_, index) => tasks[index % tasks.length]) });
  const time = (read: () => void) => {
    const times = Array.from({ length: 21 }, () => {
      const started = performance.now();
      read();
      return performance.now() - started;
    });
    return median(times);
  };
  const parse = time(() => JSON.parse(text));
  const both = time(() => taskListResponseSchema.parse(JSON.parse(text)));
  printTable("Reading an answer", {
    "5,000 tasks": { ms: Math.round(both), "against JSON.parse": ratio(both, parse) },
  });
});
