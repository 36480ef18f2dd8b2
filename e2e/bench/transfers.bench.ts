/*
 * Uploads and then downloads one large file, and prints for each way how long it took and how far
 * the memory of the client's process rose. The download needs the address that the upload returns,
 * so the two can't change places.
 */
import { execFileSync } from "node:child_process";
import { truncateSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { it } from "vitest";
import { openDesk, pickFile } from "../client";
import { printTable, ratio } from "./figures";

const FILE_MB = 1024;

/** Measures by how many megabytes the memory of a process grows while something runs. */
async function growth(pid: number, run: () => Promise<unknown>) {
  // `ps` gives the resident memory in kilobytes, and the "=" leaves out its heading, so that the
  // output is a plain number: 204800 becomes 200 MB.
  const read = () => Number(execFileSync("ps", ["-o", "rss=", "-p", String(pid)])) / 1024;
  const before = read();
  let most = before;
  // Looks ten times a second and keeps the highest value. A peak between two readings goes
  // unnoticed.
  const watch = setInterval(() => {
    most = Math.max(most, read());
  }, 100);
  const started = performance.now();
  await run();
  clearInterval(watch);
  return {
    ms: Math.round(performance.now() - started),
    "growth of the main process": `${Math.round(most - before)} MB`,
    "against the file's size": ratio(most - before, FILE_MB),
  };
}

it("moves a gigabyte each way", async () => {
  const desk = await openDesk();
  const path = join(desk.folder, "large.bin");
  writeFileSync(path, "");
  // Stretches the empty file to 1,073,741,824 bytes of zeros without holding them in the memory of
  // the test.
  truncateSync(path, FILE_MB * 1024 ** 2);
  const { page, pid, tell } = await desk.startSignedIn();
  // Page code can't open a path by itself, so an input has to supply the `File`.
  await page.evaluate(() => document.body.insertAdjacentHTML("beforeend", '<input type="file" id="picker">'));
  await pickFile(page, "#picker", path);

  let url = "";
  const up = await growth(pid, async () => {
    url = await page.evaluate(async () => {
      const [task] = (await window.tasks.list({ lifeContext: "personal" })).tasks;
      const [file] = document.querySelector<HTMLInputElement>("#picker")?.files ?? [];
      const changed = task && file && (await window.tasks.uploadAttachment(task.id, file));
      return changed?.attachments.at(-1)?.url ?? "";
    });
  });
  tell({ type: "savePath", path });
  const down = await growth(pid, () =>
    page.evaluate((from) => window.tasks.downloadAttachment(from, "large.bin"), url),
  );
  printTable("Moving a file of 1 GB", { up, down });
});
