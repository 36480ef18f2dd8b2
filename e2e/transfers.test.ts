import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, it } from "vitest";
import { type Desk, openDesk, pickFile, signIn } from "./client";

let desk: Desk;
let folder = "";
beforeEach(async () => {
  desk = await openDesk();
  folder = mkdtempSync(join(tmpdir(), "tarnivex-files-"));
});
afterEach(async () => {
  rmSync(folder, { recursive: true });
  await desk.clear();
});

it("uploads a picked file from its place and a pasted one as it is, and saves one where the user says", async () => {
  const { page, tell, reports } = await desk.start();
  await signIn(page, desk.user);
  await page.getByText("Send the deposit for the cabin").waitFor();

  writeFileSync(join(folder, "route.txt"), "Along the quay");
  await page.evaluate(() => document.body.insertAdjacentHTML("beforeend", '<input type="file" id="picker">'));
  await pickFile(page, "#picker", join(folder, "route.txt"));
  const { files, seen } = await page.evaluate(async () => {
    const percents: number[] = [];
    const end = window.notes.onTransferProgress(({ percent }) => percents.push(percent));
    const [task] = (await window.tasks.list({ lifeContext: "personal" })).tasks;
    const [picked] = document.querySelector<HTMLInputElement>("#picker")?.files ?? [];
    if (!task || !picked) {
      throw new Error("There is no task, or no file was picked");
    }
    await window.tasks.uploadAttachment(task.id, picked);
    const { attachments } = await window.tasks.uploadAttachment(task.id, new File(["pasted"], "pasted.png"));
    end();
    const contents = await Promise.all(attachments.map(({ url }) => window.tasks.fetchAttachmentBytes(url)));
    const texts = contents.map((bytes) => new TextDecoder().decode(bytes));
    return { files: attachments.map(({ name, url }, at) => ({ name, url, text: texts[at] })), seen: percents };
  });
  expect(files).toMatchObject([
    { name: "route.txt", text: "Along the quay" },
    { name: "pasted.png", text: "pasted" },
  ]);
  expect(seen.filter((percent) => percent === 100)).toHaveLength(2);

  const path = join(folder, "saved.txt");
  tell({ type: "savePath", path });
  const saved = await page.evaluate((url) => window.tasks.downloadAttachment(url, "route.txt"), files[0]?.url ?? "");
  expect(saved).toEqual({ saved: true, filePath: path });
  expect(readFileSync(path, "utf8")).toBe("Along the quay");
  expect(reports).toContainEqual({ type: "saveDialog", defaultPath: "route.txt", filters: [] });
});

it("saves a report as a PDF with fonts of its own", async () => {
  const { page, tell } = await desk.start();
  await signIn(page, desk.user);
  await page.getByText("Send the deposit for the cabin").waitFor();
  const path = join(folder, "report.pdf");
  tell({ type: "savePath", path });
  await page.evaluate(() => {
    const generatedAt = new Date().toISOString();
    const document = { title: "Отчёт", subtitle: "Łódź", generatedAt, metrics: [], charts: [], tables: [], notes: [] };
    return window.reports.export({ format: "pdf", fileName: "report", document });
  });
  expect(readFileSync(path, "latin1")).toMatch(/^%PDF.*DejaVuSans-Bold/s);
});
