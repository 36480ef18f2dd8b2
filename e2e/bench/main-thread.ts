import type { Page } from "playwright-core";
import { z } from "zod";
import { median, percentile, printTable } from "./figures";

const traceEventSchema = z.object({
  name: z.string(),
  pid: z.number(),
  tid: z.number(),
  ts: z.number(),
  dur: z.number().default(0),
  /** The thread's own time in microseconds: what else the machine is doing doesn't count. */
  tdur: z.number().default(0),
});
type TraceEvent = z.infer<typeof traceEventSchema>;

/** Milliseconds of the main thread's own time. */
export interface Work {
  /** From the input to the end of the frame that paints its result. */
  untilPaint: number;
  /** Each task up to the step's end, so also of what follows by itself: motion, the service's answer, a refresh. */
  tasks: number[];
}

interface Step {
  /** Raw input only: looking for an element is work of the main thread too. */
  act: () => Promise<unknown>;
  /** The result shows when what this selects comes, goes or changes its text. A step without result fails. */
  shows: string;
  /** The step lasts until the page has stood still for so long. */
  restMs?: number;
}

export type Measure = (name: string, step: Step) => Promise<void>;

const PATIENCE_MS = 30_000;

/** Traces the page while `run` takes its steps, and answers the work of each by its name. */
export async function measureSteps(page: Page, run: (measure: Measure) => Promise<void>): Promise<Map<string, Work[]>> {
  const names: string[] = [];
  const events = await trace(page, () =>
    run(async (name, { act, shows, restMs = 0 }) => {
      const watcher = await page.evaluateHandle(watchStep, { step: names.length, shows, restMs, PATIENCE_MS });
      names.push(name);
      await act();
      await watcher.evaluate(({ ended }) => ended);
      await watcher.dispose();
    }),
  );

  const marks = new Map(events.filter(({ name }) => name.startsWith("step ")).map((mark) => [mark.name, mark]));
  const thread = marks.get("step 0 begins");
  const own = events.filter(({ pid, tid }) => pid === thread?.pid && tid === thread.tid).sort((a, b) => a.ts - b.ts);
  const tasks = own.filter(({ name }) => name === "RunTask");
  const commits = own.filter(({ name }) => name === "Commit");

  const works = new Map<string, Work[]>();
  for (const [step, name] of names.entries()) {
    const [begins, shows, ends] = ["begins", "shows", "ends"].map((moment) => marks.get(`step ${step} ${moment}`));
    const paint = shows && commits.find(({ ts }) => ts >= shows.ts);
    if (!begins || !ends || !paint || paint.ts > ends.ts) {
      throw new Error(`The trace holds no paint of "${name}"`);
    }
    const until = (end: TraceEvent) =>
      tasks.filter(({ ts }) => ts > begins.ts && ts <= end.ts).map(({ tdur }) => tdur / 1000);
    works.set(name, [...(works.get(name) ?? []), { untilPaint: sum(until(paint)), tasks: until(ends) }]);
  }
  return works;
}

export const sum = (values: number[]): number => values.reduce((total, value) => total + value, 0);

/** Runs in the page, and leaves the step's three moments in the trace. */
function watchStep({
  step,
  shows,
  restMs,
  PATIENCE_MS,
}: Record<"step" | "restMs" | "PATIENCE_MS", number> & { shows: string }) {
  const read = () => document.querySelector(shows)?.textContent;
  const before = read();
  const ended = new Promise<void>((resolve, reject) => {
    let shown = false;
    let timer = setTimeout(() => reject(new Error(`Nothing has changed at ${shows}`)), PATIENCE_MS);
    const end = () => {
      observer.disconnect();
      requestAnimationFrame(() =>
        setTimeout(() => {
          performance.mark(`step ${step} ends`);
          resolve();
        }),
      );
    };
    const observer = new MutationObserver(() => {
      if (!shown && read() !== before) {
        shown = true;
        performance.mark(`step ${step} shows`);
      }
      if (shown) {
        clearTimeout(timer);
        timer = setTimeout(end, restMs);
      }
    });
    observer.observe(document.body, { subtree: true, childList: true, characterData: true, attributes: true });
  });
  performance.mark(`step ${step} begins`);
  return { ended };
}

async function trace(page: Page, run: () => Promise<void>): Promise<TraceEvent[]> {
  const devtools = await page.context().newCDPSession(page);
  const events: TraceEvent[] = [];
  devtools.on("Tracing.dataCollected", ({ value }) => {
    for (const event of value) {
      events.push(traceEventSchema.parse(event));
    }
  });
  await devtools.send("Tracing.start", {
    traceConfig: { includedCategories: ["disabled-by-default-devtools.timeline", "blink.user_timing"] },
  });
  await run();
  const complete = new Promise((resolve) => devtools.once("Tracing.tracingComplete", resolve));
  await devtools.send("Tracing.end");
  await complete;
  await devtools.detach();
  return events;
}

/** A row for each kind of step. */
export function printWorks(title: string, works: ReadonlyMap<string, Work[]>): void {
  const rows = [...works].map(([name, steps]) => {
    const times = steps.map(({ untilPaint }) => untilPaint);
    const figures = {
      "ms until paint": Math.round(median(times)),
      p95: Math.round(percentile(times, 0.95)),
      "with aftermath": Math.round(median(steps.map(({ tasks }) => sum(tasks)))),
    };
    return [name, figures] as const;
  });
  printTable(title, Object.fromEntries(rows));
}
