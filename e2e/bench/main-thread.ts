import type { Page } from "playwright-core";
import { z } from "zod";
import { median, percentile, printTable } from "./figures";

const traceEventSchema = z.object({
  name: z.string(),
  pid: z.number(),
  tid: z.number(),
  ts: z.number(),
  dur: z.number().default(0),
  /** The processor time of the thread in microseconds. Unlike `dur`, it doesn't grow when the machine is busy. */
  tdur: z.number().default(0),
});
type TraceEvent = z.infer<typeof traceEventSchema>;

/** What one step cost the page's main thread, in milliseconds of processor time. */
export interface Work {
  /** The work from the input to the end of the frame that shows the result. */
  untilPaint: number;
  /** The work of each browser task until the step ended, with animations, the service's answer and reloads. */
  tasks: number[];
}

interface Step {
  /** Mouse and keyboard input only, because looking for an element is work for the main thread too. */
  act: () => Promise<unknown>;
  /** Selector of the result. It has to appear, disappear or change its text, or the step fails. */
  shows: string;
  /** The step ends when the page hasn't changed for this long. */
  restMs?: number;
}

export type Measure = (name: string, step: Step) => Promise<void>;

const PATIENCE_MS = 30_000;

/** Records the page's main thread while `run` takes its steps, and returns the work of each step by its name. */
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

/** Runs in the page and marks in the trace when the step began, showed its result and ended. */
function watchStep({
  step,
  shows,
  restMs,
  PATIENCE_MS,
}: Record<"step" | "restMs" | "PATIENCE_MS", number> & { shows: string }) {
  function read() {
    const result = document.querySelector(shows);
    return result instanceof HTMLTextAreaElement ? result.value : result?.textContent;
  }
  const before = read();
  const ended = new Promise<void>((resolve, reject) => {
    let shown = false;
    let timer = setTimeout(() => reject(new Error(`Nothing has changed at ${shows}`)), PATIENCE_MS);
    const end = () => {
      observer.disconnect();
      document.removeEventListener("input", look);
      requestAnimationFrame(() =>
        setTimeout(() => {
          performance.mark(`step ${step} ends`);
          resolve();
        }),
      );
    };
    function look() {
      if (!shown && read() !== before) {
        shown = true;
        performance.mark(`step ${step} shows`);
      }
      if (shown) {
        clearTimeout(timer);
        timer = setTimeout(end, restMs);
      }
    }
    const observer = new MutationObserver(look);
    observer.observe(document.body, { subtree: true, childList: true, characterData: true, attributes: true });
    // A text that is typed into a field changes no element.
    document.addEventListener("input", look);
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

const LONG_TASK_MS = 50;

export function longTasks(works: Work[]) {
  const tasks = works.flatMap((work) => work.tasks);
  return {
    "longest task": Math.round(Math.max(...tasks)),
    [`tasks over ${LONG_TASK_MS}`]: tasks.filter((ms) => ms > LONG_TASK_MS).length,
  };
}

/** Prints a row for each kind of step. One that scrolls is painted many times, so only its tasks tell something. */
export function printWorks(title: string, works: ReadonlyMap<string, Work[]>): void {
  const rows = [...works].map(([name, steps]) => {
    const times = steps.map(({ untilPaint }) => untilPaint);
    const isScrolling = name.startsWith("scroll");
    const figures = {
      "ms until paint": isScrolling ? "" : Math.round(median(times)),
      p95: isScrolling ? "" : Math.round(percentile(times, 0.95)),
      "with aftermath": Math.round(median(steps.map(({ tasks }) => sum(tasks)))),
      ...longTasks(steps),
    };
    return [name, figures] as const;
  });
  printTable(title, Object.fromEntries(rows));
}
