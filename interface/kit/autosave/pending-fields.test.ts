// @vitest-environment jsdom
import { act, renderHook } from "@testing-library/react";
import { expect, it } from "vitest";
import { createPendingFields, usePendingFields } from "./pending-fields";

const stored = { id: "a", tags: "", priority: "low" };

function openRecord() {
  const pending = createPendingFields<typeof stored>();
  const { result, rerender } = renderHook((item) => usePendingFields(pending, item), { initialProps: stored });
  function write(fields: Partial<typeof stored>) {
    const network = { resolve() {}, reject() {} };
    const promise = new Promise<void>((resolve, reject) => Object.assign(network, { resolve, reject }));
    act(() => void pending.write("a", fields, () => promise).catch(() => {}));
    return {
      answer: () =>
        act(async () => {
          rerender({ ...stored, ...fields });
          network.resolve();
        }),
      fail: () => act(async () => network.reject()),
    };
  }
  return { result, write, addTag: (tag: string) => write({ tags: pending.latest(stored).tags + tag }) };
}

it("builds each change on the ones still under way", async () => {
  const { result, addTag } = openRecord();
  const [first] = [addTag("a"), addTag("b"), addTag("c")];
  await first.answer();
  expect(result.current.tags).toBe("abc");
});

it("takes back only the change that failed", async () => {
  const { result, write } = openRecord();
  const priority = write({ priority: "urgent" });
  write({ tags: "a" });
  await priority.fail();
  expect(result.current).toEqual({ id: "a", tags: "a", priority: "low" });
});

it("doesn't fall back to an older change whose answer is late", async () => {
  const { result, write } = openRecord();
  write({ priority: "high", tags: "a" });
  await write({ priority: "urgent" }).answer();
  expect(result.current).toMatchObject({ priority: "urgent", tags: "a" });
});
