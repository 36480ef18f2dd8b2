// @vitest-environment jsdom
import { expect, it } from "vitest";
import { installBridge } from "../../testing/bridge";
import { aNote } from "../../testing/notes";
import { personalNotes, uploadNoteAttachment } from "./personal-notes";

it("keeps the last sentence of a note when the list is then read from a copy that is a moment behind", async () => {
  const old = aNote();
  const bodyHtml = "<p>Call Ida</p>";
  const update = async () => ({ ...old, bodyHtml, updatedAt: new Date(Date.parse(old.updatedAt) + 1).toISOString() });
  installBridge({ notes: { list: async () => ({ notes: [old] }), update } });
  await personalNotes.list.load("personal");
  await personalNotes.updateNote("personal", old.id, { bodyHtml });
  expect(await personalNotes.list.load("personal", { force: true })).toMatchObject([{ bodyHtml }]);
});

it("keeps the last sentence when an upload is answered late, also if this computer's clock is an hour ahead", async () => {
  const hourAgo = Date.now() - 3_600_000;
  const before = aNote({ updatedAt: new Date(hourAgo).toISOString() });
  const shown = { ...before, bodyHtml: "<p>Call Ida</p>", updatedAt: new Date(hourAgo + 1).toISOString() };
  installBridge({ notes: { list: async () => ({ notes: [shown] }), uploadAttachment: async () => before } });
  await personalNotes.list.load("personal", { force: true });
  await uploadNoteAttachment(shown, new File([], "guests.txt"));
  expect(personalNotes.list.peek("personal")).toEqual([shown]);
});
