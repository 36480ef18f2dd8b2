import type { Page } from "playwright-core";
import { z } from "zod";

const traceEventSchema = z.object({
  name: z.string(),
  pid: z.number(),
  tid: z.number(),
  /** The thread's own time in microseconds: what else the machine is doing doesn't count. */
  tdur: z.number().default(0),
  args: z.object({ name: z.unknown().optional() }).optional(),
});

/** How long the page's main thread works while something is done: at one stretch, and in all. */
export async function measureMainThread(page: Page, run: () => Promise<unknown>) {
  const devtools = await page.context().newCDPSession(page);
  const events: z.infer<typeof traceEventSchema>[] = [];
  devtools.on("Tracing.dataCollected", ({ value }) =>
    events.push(...value.map((event) => traceEventSchema.parse(event))),
  );
  await devtools.send("Tracing.start", {
    traceConfig: { includedCategories: ["disabled-by-default-devtools.timeline"] },
  });
  await run();
  const complete = new Promise((resolve) => devtools.once("Tracing.tracingComplete", resolve));
  await devtools.send("Tracing.end");
  await complete;
  await devtools.detach();

  const threadOf = ({ pid, tid }: (typeof events)[number]) => `${pid}:${tid}`;
  const mainThreads = new Set(events.filter(({ args }) => args?.name === "CrRendererMain").map(threadOf));
  const times = events
    .filter((event) => event.name === "RunTask" && mainThreads.has(threadOf(event)))
    .map(({ tdur }) => tdur / 1000);
  if (times.length === 0) {
    throw new Error("The trace holds no work of the main thread");
  }
  return { longest: Math.max(...times), total: times.reduce((sum, time) => sum + time, 0) };
}
