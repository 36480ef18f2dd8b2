/*
 * Holds the exercises that run one after another on the same page, and the pointer helpers that
 * they need. An exercise brings the page to where a step can begin, hands `measure` the act with a
 * selector for what it shows, and clears the way for the next round. The page carries state from
 * one exercise to the next, so the search is emptied, and dragging puts back the grouping by date
 * and the list view.
 */
import type { Locator, Page } from "playwright-core";
import { expect } from "vitest";
import { showRoute } from "../controls";
import { groupTasksBy } from "../task-steps";
import { showTeamTasks } from "../teams";
import type { Measure } from "./main-thread";

export const TEAM = "Spring launch";

/** Repeats its steps `rounds` times. */
type Exercise = (page: Page, measure: Measure, rounds: number) => Promise<void>;

/** Longer than the pauses within an animation. A completed row, for example, stays for a moment before it goes. */
const LONG_REST_MS = 600;
const SHORT_REST_MS = 100;

/**
 * The keys are also the values that `routeOf` writes into the `view` parameter, so renaming one
 * changes the address that is opened.
 */
const ROWS = {
  list: ".tasks-list-view .tm-row",
  board: ".board [data-task-id]",
  timeline: ".pj-tl .day-chart__row",
  table: ".tasks-table__row",
  gantt: "button.day-chart__row",
};
type View = keyof typeof ROWS;

/**
 * The list comes last for a reason: `switchView` starts with the list on screen, so its first step
 * is a real change, and it ends on the list, where `openTask` looks for its rows.
 */
const PERSONAL_VIEWS: View[] = ["board", "timeline", "table", "list"];

/** The address of another view of the tasks on screen, which may be a team's. */
function routeOf(page: Page, view: View): string {
  // The route is in the hash. From "#/home/tasks?view=list", `slice(1)` leaves
  // "/home/tasks?view=list", which becomes "/home/tasks?view=board" for the board. The page's own
  // address is just a base for parsing, and other parameters stay as they are.
  const route = new URL(new URL(page.url()).hash.slice(1), page.url());
  route.searchParams.set("view", view);
  return route.pathname + route.search;
}

const cardsOf = (page: Page, column: number) => page.locator(".board__col").nth(column).locator(".tm-card");

async function show(page: Page, view: View) {
  await showRoute(page, routeOf(page, view));
  await page.locator(ROWS[view]).first().waitFor();
}

export async function middleOf(element: Locator) {
  // Playwright gives null for an element that isn't visible, and the test then fails here instead
  // of pointing at a wrong place.
  const { x, y, width, height } = (await element.boundingBox()) ?? expect.unreachable("Not in sight");
  return { x: x + width / 2, y: y + height / 2 };
}

/** Puts the pointer on the element and returns the click, so that only the click is measured. */
export async function aimAt(element: Locator) {
  const { mouse } = element.page();
  const { x, y } = await middleOf(element);
  await mouse.move(x, y);
  // Presses wherever the pointer is by then, so nothing may move the element or the pointer
  // between aiming and clicking.
  return () => mouse.down().then(() => mouse.up());
}

/**
 * Names a task by its id, because a locator such as `nth(2)` finds another task as soon as the
 * order changes.
 */
const selectorOf = async (task: Locator) => `[data-task-id="${await task.getAttribute("data-task-id")}"]`;

const open: Exercise = async (page, measure, rounds) => {
  const link = (route: string) => page.locator(`nav a[href="#${route}"]`);
  for (let round = 0; round < rounds; round += 1) {
    await link("/home/notes").click();
    // The old rows have to be gone, or the selector would match before the list has been opened
    // again.
    await page.locator(".tasks-list-view").waitFor({ state: "detached" });
    await measure("open the list", { act: await aimAt(link("/home/tasks")), shows: ROWS.list, restMs: SHORT_REST_MS });
  }
};

const search: Exercise = async (page, measure, rounds) => {
  const field = page.getByLabel("Search tasks");
  await field.focus();
  // Each of these keys changes the number of tasks found.
  const keys = ["t", "a", "Backspace", "Backspace", "1", "2", "Backspace", "Backspace"];
  for (let round = 0; round < rounds; round += 1) {
    // The field goes through "t", "ta", "t", empty, "1", "12", "1" and empty, and then starts
    // again.
    const act = () => page.keyboard.press(keys[round % keys.length] ?? "");
    await measure("search: a key, until its results", { act, shows: ".page-head .meta", restMs: SHORT_REST_MS });
  }
  // Five rounds stop after the "1", which would still filter the list for the next exercise.
  await field.clear();
  await field.blur();
};

const switchView: Exercise = async (page, measure, rounds) => {
  const buttons: Partial<Record<View, string>> = { list: "List", board: "Board", timeline: "Timeline" };
  for (let round = 0; round < rounds; round += 1) {
    for (const view of PERSONAL_VIEWS) {
      const button = buttons[view];
      // The table has no entry in `buttons`, so it is reached by its address.
      const act = button
        ? await aimAt(page.getByLabel("Task views").getByText(button))
        : () => showRoute(page, routeOf(page, view));
      await measure(`switch to the ${view}`, { act, shows: ROWS[view], restMs: SHORT_REST_MS });
    }
  }
};

const openTask: Exercise = async (page, measure, rounds) => {
  for (let round = 0; round < rounds; round += 1) {
    // Takes the first eight rows in turn: in 20 rounds, rows 0 to 3 are opened three times and
    // rows 4 to 7 twice.
    const act = await aimAt(page.locator(`${ROWS.list} .tm-row__title`).nth(round % 8));
    await measure("open a task", { act, shows: ".task-detail", restMs: SHORT_REST_MS });
    await page.getByRole("button", { name: "Close details" }).click();
    await page.locator(".detail-pane").waitFor({ state: "detached" });
  }
};

const complete: Exercise = async (page, measure, rounds) => {
  for (let round = 0; round < rounds; round += 1) {
    const row = page.locator(ROWS.list).nth(2);
    // The id is read before the click, because the row leaves the list and its position then
    // belongs to another task.
    const task = await selectorOf(row);
    const act = await aimAt(row.locator(".tm-row__check"));
    await measure("complete a task", { act, shows: `${task}.tm-row--done`, restMs: LONG_REST_MS });
    // The next round would otherwise find the completed row still in its place.
    await page.locator(task).waitFor({ state: "detached" });
  }
};

interface Drag {
  source: Locator;
  target: Locator;
  /** Selectors for what appears when the task is over its target, and when it has been dropped there. */
  over: string;
  dropped: string;
}

async function drag({ mouse }: Page, measure: Measure, what: string, { source, target, over, dropped }: Drag) {
  // Both places are taken before the drag begins, as the elements may shift once a row has been
  // lifted.
  const [from, to] = [await middleOf(source), await middleOf(target)];
  await mouse.move(from.x, from.y);
  await mouse.down();
  // The press comes before the measured step, which consists of this small move sideways with the
  // button held down.
  const lift = () => mouse.move(from.x + 12, from.y);
  await measure(`${what}: pick up`, { act: lift, shows: ".sortable-grip-list--dragging" });
  // The browser reports the first move as entering the target; only the second counts as a move over it.
  const move = () => mouse.move(to.x, to.y + 7).then(() => mouse.move(to.x, to.y + 8));
  await measure(`${what}: move`, { act: move, shows: over });
  await measure(`${what}: drop`, { act: () => mouse.up(), shows: dropped, restMs: LONG_REST_MS });
}

const dragRow: Exercise = async (page, measure, rounds) => {
  await groupTasksBy(page, "None");
  const rows = page.locator(ROWS.list);
  for (let round = 0; round < rounds; round += 1) {
    const task = await selectorOf(rows.nth(1));
    await drag(page, measure, "drag a row", {
      source: rows.nth(1),
      target: rows.nth(6),
      over: '[data-index="6"] + .sortable-grip-list__drop-slot',
      dropped: ".sortable-grip-list__float-card--placing",
    });
    // Lifting row 1 moves rows 2 to 6 up by one, so a drop behind the former row 6 gives the task
    // index 6 again.
    expect(await selectorOf(rows.nth(6))).toBe(task);
  }
  await groupTasksBy(page, "Date");
};

const dragCard: Exercise = async (page, measure, rounds) => {
  await show(page, "board");
  for (let round = 0; round < rounds; round += 1) {
    // Even rounds go from column 1 to column 2 and odd rounds go back, so a pair of rounds leaves
    // both columns with as many cards as before.
    const [from, to] = round % 2 === 0 ? [1, 2] : [2, 1];
    const source = cardsOf(page, from).nth(1);
    const task = await selectorOf(source);
    await drag(page, measure, "drag a card", {
      source,
      target: cardsOf(page, to).nth(1),
      over: `.board__col:nth-child(${to + 1}).is-over`,
      dropped: `.board__col:nth-child(${from + 1}) ${task}`,
    });
  }
  await show(page, "list");
};

/** Only teams have the gantt view. */
const switchToGantt: Exercise = async (page, measure, rounds) => {
  // The team's tasks have to be on screen first, because `routeOf` only changes the view in the
  // current address.
  await showTeamTasks(page, TEAM);
  await page.locator(ROWS.board).first().waitFor();
  for (let round = 0; round < rounds; round += 1) {
    // Going back to the list in each round makes the gantt a change of view every time.
    await show(page, "list");
    const act = () => showRoute(page, routeOf(page, "gantt"));
    await measure("switch to the gantt", { act, shows: ROWS.gantt, restMs: SHORT_REST_MS });
  }
};

/**
 * The turns add up to 3,600 and then 36,000 pixels downwards. The last one goes further up than
 * both together, so it ends at the top.
 */
export const WHEEL_TURNS = [...Array<number>(30).fill(120), ...Array<number>(30).fill(1200), -100_000];

/** Scrolls slowly, then fast, and then back to the top in one go. */
const scroll =
  (views: View[]): Exercise =>
  async (page, measure) => {
    const act = async () => {
      for (const turn of WHEEL_TURNS) {
        await page.mouse.wheel(0, turn);
      }
    };
    for (const view of views) {
      await show(page, view);
      await aimAt(page.locator(ROWS[view]).nth(4));
      await measure(`scroll the ${view}`, { act, shows: '[data-index="50"]', restMs: LONG_REST_MS });
    }
  };

/** The order matters, because each exercise begins on the page where the one before it ended. */
export const EXERCISES = {
  open,
  search,
  switchView,
  openTask,
  complete,
  dragRow,
  dragCard,
  scrollPersonal: scroll(PERSONAL_VIEWS),
  switchToGantt,
  scrollGantt: scroll(["gantt"]),
};
