import { existsSync, readdirSync, readFileSync, renameSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect } from "vitest";
import { failures } from "../../local-service/controls";
import { signIn } from "../client";
import { taskPane } from "../task-steps";
import { ALWAYS, type Fault } from "./fault";
import type { Workday } from "./workday";

const closeWindow = (day: Workday) => day.page.evaluate(() => void window.app.closeWindow());

async function closeAndStay(day: Workday): Promise<void> {
  await closeWindow(day);
  const question = day.page.getByRole("alertdialog", { name: "Discard unsaved changes?" });
  await question.getByRole("button", { name: "Keep editing" }).click();
  await question.waitFor({ state: "detached" });
}

const orderFile = (day: Workday) => join(day.desk.folder, "die-order.json");

const mortal = (day: Workday) => ({
  env: { NODE_OPTIONS: `--require "${join(import.meta.dirname, "die-in-write.cjs")}"`, DIE_ORDER: orderFile(day) },
});

/** Kills the main process halfway through the write that `cause` triggers and that contains the text `holds`. */
async function dieWriting(day: Workday, holds: string, cause: () => Promise<unknown>, after = 0): Promise<void> {
  writeFileSync(`${orderFile(day)}.new`, JSON.stringify({ holds, after }));
  renameSync(`${orderFile(day)}.new`, orderFile(day));
  // The process dies before it can answer.
  cause().catch(() => {});
  await expect.poll(() => existsSync(orderFile(day)), { message: `"${holds}" is written` }).toBe(false);
  expect(await day.client.ended, "it has no exit code").toBeNull();
}

/** Checks that the file survives an interrupted write unchanged and that the client starts signed in. */
async function expectKept(day: Workday, path: string, holds: string, cause: () => Promise<unknown>): Promise<void> {
  const before = readFileSync(path, "utf8");
  await dieWriting(day, holds, cause);
  expect(readFileSync(path, "utf8"), path).toBe(before);
  await day.restart(mortal(day));
}

export const ENDING_FAULTS: Fault[] = [
  {
    name: "the window is closed with unsaved work",
    async play(day) {
      const comment = taskPane(day.page).getByRole("combobox", { name: "Comment" });
      await comment.fill("Half a thought");
      await closeAndStay(day);
      await comment.clear();

      await day.service.interfere({ request: "PATCH /tasks/:taskId", failure: failures.unavailable, times: ALWAYS });
      await day.do("description");
      await closeAndStay(day);
      await day.service.letBe();

      // Work that can still be saved is saved on closing, without a question.
      await day.work();
      await closeWindow(day);
      await day.client.ended;
      await day.restart();
    },
  },
  {
    name: "the process is killed while it writes a file",
    async play(day) {
      const own = (name: string) => join(day.desk.folder, "config/tarnivex", name);
      await day.client.quit();
      await day.restart(mortal(day));

      await expectKept(day, own("window-state.json"), '"maximized"', () => closeWindow(day));

      const chosen = join(day.desk.folder, "chosen.txt");
      writeFileSync(chosen, "What the user had");
      const exportReport = () => {
        day.client.tell({ type: "savePath", path: chosen });
        return day.page.evaluate(() => {
          const empty = { subtitle: "", metrics: [], charts: [], tables: [], notes: [] };
          const document = { ...empty, title: "Tour report", generatedAt: new Date().toISOString() };
          return window.reports.export({ format: "pdf", fileName: "report", document });
        });
      };
      await expectKept(day, chosen, "%PDF", exportReport);

      const { id } = (await day.stored()).tasks.find(({ title }) => title.startsWith("Elsewhere")) ?? { id: "" };
      const upload = (id: string) => window.tasks.uploadAttachment(id, new File(["Along the quay"], "route.txt"));
      const url = (await day.page.evaluate(upload, id)).attachments[0]?.url ?? "";
      const download = () => {
        day.client.tell({ type: "savePath", path: chosen });
        return day.page.evaluate((url) => window.tasks.downloadAttachment(url, "route.txt"), url);
      };
      await expectKept(day, chosen, "Along the quay", download);
      await download();
      expect(readFileSync(chosen, "utf8")).toBe("Along the quay");
      expect(readdirSync(day.desk.folder).filter((name) => name.endsWith(".part"))).toEqual([]);

      await dieWriting(day, "Last words", () =>
        day.page.evaluate(() => window.diagnostics.logRendererError("Last words")),
      );
      await day.restart(mortal(day));

      // A renewal writes the new token and then, as the profile has changed, the list of accounts. This interrupts the
      // second write.
      const { user } = await day.page.evaluate(() => window.auth.getSession());
      await day.service.change({ collection: "accounts", id: user?.id ?? "", changes: { displayName: "Maja Berg" } });
      const renew = () => day.page.evaluate(() => window.auth.refresh());
      await dieWriting(day, "account-registry", renew, 1);
      await day.restart(mortal(day));

      // This loses the new token after the service has already replaced the old one, so this account has to sign in
      // again, but no other.
      await dieWriting(day, "account-registry", renew);
      const { page, quit } = await day.desk.start();
      await signIn(page, day.desk.user);
      await page.locator("#main-content").waitFor();
      await quit();
      await day.restart();
      await day.switchTo("nora");
      await day.switchTo("Maja");
      await day.showPlan();
    },
  },
];
