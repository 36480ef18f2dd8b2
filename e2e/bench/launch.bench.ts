import { join } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import { expect, it } from "vitest";
import { type Desk, openDesk } from "../client";
import { median, printTable, ratio } from "./figures";
import { buildProbedClient, writeEmptyWindow } from "./launch-probe";

const ROUNDS = 11;
/** A connected test slows down every file that the page loads, so it connects only after this pause. */
const LEFT_ALONE_MS = 2000;
/** A picture of one pixel, filled up to the 80,000 characters that a profile picture may have. */
const LARGEST_PICTURE = "data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOwAA".padEnd(
  79_998,
  "A",
);

type Start = NonNullable<Parameters<Desk["launch"]>[0]>;

/** Starts the client and measures from the start of its process until the probe's mark. */
async function launch(desk: Desk, start: Start) {
  const started = Date.now();
  const shell = desk.launch(start);
  await sleep(LEFT_ALONE_MS);
  const page = await shell.openPage();
  await page.waitForFunction(() => performance.getEntriesByName("stands").length > 0);
  const { stood, files } = await page.evaluate(() => {
    const stood = performance.getEntriesByName("stands")[0]?.startTime ?? Number.NaN;
    const loaded = performance.getEntriesByType("resource").filter((file) => file.startTime + file.duration < stood);
    return { stood: performance.timeOrigin + stood, files: loaded.filter(({ name }) => /assets\//.test(name)).length };
  });
  const user = await page.evaluate(async () => (await window.auth?.getSession())?.user);
  await shell.end();
  return { ms: stood - started, files, user };
}

it("launches", async () => {
  const desk = await openDesk();
  const client = await buildProbedClient(join(desk.folder, "client"));
  const starting = (name: string, main: string) => ({
    start: { main, env: { XDG_CONFIG_HOME: join(desk.folder, `config-${name}`) } },
    runs: [] as Awaited<ReturnType<typeof launch>>[],
  });
  const empty = starting("empty", writeEmptyWindow(join(desk.folder, "empty")));
  const guest = starting("guest", client);
  const signedIn = starting("signed-in", client);
  const today = starting("today", client);
  const pictured = starting("pictured", client);
  const german = starting("german", client);

  // The first start of each client also creates the browser's profile, which would distort the ratios.
  await launch(desk, empty.start);
  await launch(desk, guest.start);
  await (await desk.startSignedIn(signedIn.start)).quit();
  const first = await desk.startSignedIn(today.start);
  await first.page.getByRole("link", { name: "Today" }).click();
  await first.page.locator(".today [data-task-id]").first().waitFor();
  await first.quit();
  const translated = await desk.startSignedIn(german.start);
  await translated.page.evaluate(() => localStorage.setItem("tarnivex.language", "de"));
  await translated.quit();
  // This client has a service of its own, or the other signed-in client would get the large picture too.
  const other = await openDesk();
  Object.assign(pictured.start.env, { TARNIVEX_API_BASE_URL: other.apiBaseUrl });
  const { page, quit } = await other.startSignedIn(pictured.start);
  await page.evaluate((avatarUrl) => window.auth.updateProfile({ avatarUrl }), LARGEST_PICTURE);
  await quit();
  // This start stores the picture with the saved account, where the measured starts read it.
  await launch(desk, pictured.start);
  for (let round = 0; round < ROUNDS; round += 1) {
    for (const { start, runs } of [empty, guest, signedIn, german, today, pictured]) {
      runs.push(await launch(desk, start));
    }
  }

  // The probe also accepts the sign-in page, so this checks that every start was signed in and had the picture.
  expect(pictured.runs.filter(({ user }) => user?.avatarUrl !== LARGEST_PICTURE)).toEqual([]);

  const took = ({ runs }: typeof empty) => median(runs.map(({ ms }) => ms));
  const row = (launches: typeof empty, aim: string) => ({
    ms: Math.round(took(launches)),
    "against an empty window": ratio(took(launches), took(empty)),
    "against English": launches === german ? ratio(took(german), took(signedIn)) : "",
    aim,
    "files loaded": median(launches.runs.map(({ files }) => files)),
  });
  printTable("Launch", {
    "an empty window": row(empty, ""),
    "to the sign-in page": row(guest, "1.15 ×"),
    "to the tasks, signed in": row(signedIn, "1.3 ×"),
    "to the tasks, in German": row(german, "1.1 × English"),
    "to Today, signed in": row(today, "1.3 ×"),
    "signed in, with the largest picture": row(pictured, "1.5 ×"),
  });
});
