import { expect, it } from "vitest";
import { dedupeInflight, forgetInflight } from "./shared-reads";

function reader() {
  const pending: Array<(value: number) => void> = [];
  const read = () => dedupeInflight("tasks:list:{}", () => new Promise<number>((resolve) => pending.push(resolve)));
  return { pending, read };
}

it("sends two equal reads at the same time as one request, but later ones anew", async () => {
  const { pending, read } = reader();
  const both = Promise.all([read(), read()]);
  expect(pending).toHaveLength(1);
  pending[0]?.(1);
  expect(await both).toEqual([1, 1]);
  read();
  expect(pending).toHaveLength(2);
  pending[1]?.(0);
});

it("reads again after a write, instead of sharing an answer that was requested before it", async () => {
  const { pending, read } = reader();
  const before = read();
  forgetInflight("tasks:");
  const after = read();
  pending[0]?.(1);
  expect(await before).toBe(1);
  const joined = read();
  expect(pending).toHaveLength(2);
  pending[1]?.(2);
  expect(await Promise.all([after, joined])).toEqual([2, 2]);
});
