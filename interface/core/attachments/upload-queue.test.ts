// @vitest-environment jsdom
import { expect, it, vi } from "vitest";
import { notifySessionRecovered } from "../../data/session-buses";
import { attachmentUploadQueueItemLabel, formatAttachmentTransferDetail } from "./transfer-texts";
import {
  type AttachmentUploadOptions,
  type AttachmentUploadQueue,
  type AttachmentUploadRuntime,
  queueAttachmentUpload,
} from "./upload-queue";

const MB = 1024 * 1024;
const CANCELLED = { code: "ATTACHMENT_UPLOAD_CANCELLED", message: "Upload cancelled" };
const file = (name: string, size = 4 * MB) => Object.defineProperty(new File([], name), "size", { value: size });
const pass = () => new Promise((resolve) => setTimeout(resolve));

const start = (...files: File[]) => startWith({}, ...files);

async function startWith(options: Pick<AttachmentUploadOptions, "stopsAtFailure">, ...files: File[]) {
  const sent: { name: string; resolve: (value?: unknown) => void; reject: (failure: unknown) => void }[] = [];
  const seen: { error: string; queue: AttachmentUploadQueue | null; runtime: AttachmentUploadRuntime | null } = {
    error: "An earlier failure",
    queue: null,
    runtime: null,
  };
  const onCancelUpload = vi.fn(async () => sent.at(-1)?.reject(CANCELLED));
  const ended = queueAttachmentUpload(files, {
    ...options,
    onUpload: ({ name }) => new Promise((resolve, reject) => sent.push({ name, resolve, reject })),
    onCancelUpload,
    onError: (error) => Object.assign(seen, { error }),
    onQueueChange: (queue) => Object.assign(seen, { queue }),
    onRuntimeReady: (runtime) => Object.assign(seen, { runtime }),
  });
  await pass();
  return {
    seen,
    sent,
    ended,
    onCancelUpload,
    labels: () => seen.queue?.items.map(attachmentUploadQueueItemLabel),
    async answer(failure?: unknown) {
      failure ? sent.at(-1)?.reject(failure) : sent.at(-1)?.resolve();
      await pass();
    },
  };
}

it("shows the progress of the current file, and goes on with the next one after a failure", async () => {
  const { seen, labels, answer } = await start(file("a.txt"), file("b.txt"), file("c.txt"));
  const report = (filename: string, transferred: number, kind: "upload" | "download" = "upload") =>
    seen.runtime?.handleTransferProgress({ kind, filename, transferred, total: 0, percent: 7 });
  report("a.txt", 2 * MB);
  report("b.txt", 3 * MB);
  report("a.txt", 3 * MB, "download");
  expect(labels()).toEqual(["50%", "Pending", "Pending"]);
  report("a.txt", 4 * MB);
  expect(seen.queue?.items[0]).toMatchObject({ status: "processing", percent: 99 });
  await answer();
  await answer({ code: "ATTACHMENT_TYPE_NOT_ALLOWED", message: "No" });
  expect(labels()).toEqual(["Done", "Failed", "0%"]);
  await answer();
  expect(seen).toEqual({ error: "That file type is not allowed.", queue: null, runtime: null });
});

it("sends no refused file, and says so when the others are through", async () => {
  const alone = await start(file("run.exe"), file("big.txt", 11 * MB));
  expect(alone.seen).toMatchObject({ error: "That file is too large. Maximum size is 10 MB.", queue: null });

  const { seen, sent, answer } = await start(file("run.exe"), file("a.txt"));
  expect(seen.error).toBe("");
  await answer();
  expect(sent.map(({ name }) => name)).toEqual(["a.txt"]);
  expect(seen.error).toBe("That file type is not allowed.");
});

it.each([
  ["fails", "b.txt", ["a.txt", "b.txt"]],
  ["is refused", "b.exe", ["a.txt"]],
])("sends nothing after the first file that %s, where that is asked for", async (_reason, second, names) => {
  const { seen, sent, ended, answer } = await startWith(
    { stopsAtFailure: true },
    file("a.txt"),
    file(second),
    file("c.txt"),
  );
  await answer();
  await answer({ code: "ATTACHMENT_TYPE_NOT_ALLOWED", message: "No" });
  await ended;
  expect(sent.map(({ name }) => name)).toEqual(names);
  expect(seen.error).toBe("That file type is not allowed.");
});

it.each(["the user", "the main process"])("stops the rest without a message when %s cancels", async (who) => {
  const { seen, sent, ended, answer, onCancelUpload } = await start(file("a.txt"), file("b.txt"));
  const { runtime } = seen;
  await (who === "the user" ? Promise.all([runtime?.cancel(), runtime?.cancel()]) : answer(CANCELLED));
  await ended;
  expect(onCancelUpload).toHaveBeenCalledTimes(who === "the user" ? 1 : 0);
  expect(sent).toHaveLength(1);
  expect(seen).toEqual({ error: "", queue: null, runtime: null });
});

it("cancels an upload once the device is online again, if it wasn't when the user asked", async () => {
  const { seen, ended, onCancelUpload } = await start(file("a.txt"));
  onCancelUpload.mockRejectedValueOnce({ code: "NETWORK_ERROR", message: "Offline" });
  await seen.runtime?.cancel();
  expect(seen.queue).not.toBeNull();
  notifySessionRecovered();
  await ended;
  notifySessionRecovered();
  expect(onCancelUpload).toHaveBeenCalledTimes(2);
});

it("starts an upload after the one before, and doesn't cancel that one with it", async () => {
  const first = await start(file("a.txt"));
  const second = await start(file("b.txt"));
  const third = await start(file("c.txt"));
  await second.seen.runtime?.cancel();
  await second.ended;
  await pass();
  expect(second.onCancelUpload).not.toHaveBeenCalled();
  expect([second.sent, third.sent, third.labels()]).toEqual([[], [], ["Pending"]]);
  await first.answer();
  expect(third.labels()).toEqual(["0%"]);
  await third.answer();
});

it.each([
  [0, 0, 0, "\u00a0\u00a00% · …"],
  [25, 5 * MB, 20 * MB, "\u00a025% · 5.0 MB / 20.0 MB"],
  [140, 150 * MB, 300 * MB, "100% · 150 MB / 300 MB"],
  [100, MB, 0, "100% · 1.0 MB"],
])("words %i percent, %i of %i bytes", (percent, transferred, total, text) =>
  expect(formatAttachmentTransferDetail({ kind: "upload", filename: "a", percent, transferred, total })).toBe(text),
);
