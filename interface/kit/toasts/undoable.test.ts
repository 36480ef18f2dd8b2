import { expect, it, vi } from "vitest";
import { restoreOrOfferAgain, runUndoableDelete } from "./undoable";

function start(more: { snapshot?: string; fallbackMessage?: string; performDelete?: () => Promise<void> }) {
  const restore = vi.fn();
  const toast = { success: vi.fn(), error: vi.fn(), info: vi.fn() };
  const done = runUndoableDelete({ performDelete: async () => {}, message: "Note deleted", restore, toast, ...more });
  return { done, restore, toast };
}

it('offers "Undo" after a removal, and carries it out once', async () => {
  const { done, restore, toast } = start({ snapshot: "" });
  await done;
  const [message, { action }] = toast.success.mock.lastCall ?? [];
  expect([message, action.label]).toEqual(["Note deleted", "Undo"]);
  action.onClick();
  action.onClick();
  expect(restore.mock.calls).toEqual([[""]]);
});

it('offers no "Undo" if nothing can be restored, and shows no success if the removal fails', async () => {
  const plain = start({ fallbackMessage: "Deleted" });
  await plain.done;
  expect(plain.toast.success.mock.calls).toEqual([["Deleted"]]);

  const failing = start({ snapshot: "note", performDelete: () => Promise.reject(new Error("offline")) });
  await expect(failing.done).rejects.toThrow("offline");
  expect(failing.toast.success).not.toHaveBeenCalled();
});

it("offers to bring back again until it worked", async () => {
  const send = vi.fn(async () => {}).mockRejectedValueOnce("offline");
  const tell = vi.fn();
  restoreOrOfferAgain(send, tell);
  await vi.waitFor(() => expect(tell).toHaveBeenCalledOnce());
  const [failure, again] = tell.mock.lastCall ?? [];
  again.action.onClick();
  await Promise.resolve();
  expect([failure, send.mock.calls.length, tell.mock.calls.length]).toEqual(["offline", 2, 1]);
});
