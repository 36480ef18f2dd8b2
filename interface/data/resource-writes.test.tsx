// @vitest-environment jsdom
import { upsertById } from "@shared/common/upsert";
import { cleanup } from "@testing-library/react";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { reorderOrderedIds } from "../kit/reorder/order";
import { ignore, type Row, type Rows, serveRows, spell } from "../testing/rows";
import { holdRequests, settle } from "../testing/slow-network";
import { clearClientDataCaches } from "./client-caches";
import { releaseHeldWrites, sendInTurn } from "./pending-writes";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  cleanup();
  clearClientDataCaches();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

describe("a write", () => {
  it("is shown at once everywhere, but stored in the cache only with its answer", async () => {
    const { update, rows, shown, set } = serveRows();
    const [red, blue] = [await shown(), await shown("blue")];
    const sent = holdRequests(update);
    red.drawn.length = 0;
    await set("a", 1);
    expect([red.text(), blue.text(), spell(rows.peek("red"))]).toEqual(["a1 b0", "a1 b0", "a0 b0"]);
    expect([[...red.state().busy], releaseHeldWrites()]).toEqual([["a"], true]);
    await sent(0).answer();
    expect([spell(rows.peek("red")), spell(rows.peek("blue")), rows.peek("green")]).toEqual([
      "a1 b0",
      "a1 b0",
      undefined,
    ]);
    expect([new Set(red.drawn), red.state().busy.size]).toEqual([new Set(["a1 b0"]), 0]);
  });

  it("changes only the lists that it names", async () => {
    const { list, update, shown, set, tell } = serveRows();
    const [red, blue] = [await shown(), await shown("blue")];
    const sent = holdRequests(update);
    list.mockClear();
    await set("c", 1, "red");
    await tell({ team: "blue" });
    expect([red.text(), blue.text(), blue.state().busy.size]).toEqual(["a0 b0 c1", "a0 b0", 0]);
    await sent(0).fail();
    expect(list.mock.calls.map(([team]) => team)).toEqual(["blue", "red"]);
  });

  it("that fails takes back only its own change, and reloads the list after the other writes", async () => {
    const { list, update, shown, set, write } = serveRows();
    const reader = await shown();
    const [sent, read] = [holdRequests(update), holdRequests(list)];
    const rejected = vi.fn();
    await settle(() => write("a", 1).catch(rejected));
    await set("b", 2);
    sent(0).arrive();
    await sent(0).fail("REQUEST_TIMEOUT");
    expect([reader.text(), list.mock.calls.length]).toEqual(["a0 b2", 0]);
    expect(rejected).toHaveBeenCalledWith(expect.objectContaining({ code: "REQUEST_TIMEOUT" }));
    await sent(1).answer();
    await read(0).answer();
    expect(reader.text()).toBe("a1 b2");
  });

  it("waits for earlier writes of its turn and builds on their results", async () => {
    const { update, rows, shown } = serveRows();
    const reader = await shown();
    const sent = holdRequests(update);
    const add = (held: Rows | undefined, step: number) => ({ id: "a", count: (held?.[0]?.count ?? 0) + step });
    for (const step of [1, 10, 100]) {
      const show = (held: Rows) => upsertById(held, add(held, step));
      const send = () => update(add(rows.peek("red"), step));
      await settle(() => rows.write({ turn: "a", show, send, commit: upsertById }).catch(ignore));
    }
    expect([reader.text(), update.mock.calls.length]).toEqual(["a111 b0", 1]);
    await sent(0).answer();
    await sent(1).fail();
    expect(reader.text()).toBe("a101 b0");
    await sent(2).answer();
    expect(update.mock.calls.map(([{ count }]) => count)).toEqual([1, 11, 101]);
  });

  it("isn't lost when the first load of the list was answered just before it", async () => {
    for (let ticks = -8; ticks <= 8; ticks += 1) {
      const { list, update, rows, write } = serveRows();
      const delayed = async <Answer,>(count: number, answer: Answer) => {
        for (let tick = 0; tick < count; tick += 1) {
          await null;
        }
        return answer;
      };
      list.mockReturnValue(delayed(ticks, [{ id: "a", count: 0 }]));
      update.mockImplementation((row) => delayed(-ticks, row));
      await Promise.all([rows.load("red"), write("a", 1)]);
      expect([ticks, spell(rows.peek("red"))]).toEqual([ticks, "a1"]);
    }
  });

  it("to a list that couldn't be loaded loads it again, instead of showing only the new row", async () => {
    const { list, show, set } = serveRows();
    const read = holdRequests(list);
    const reader = show();
    await read(0).fail("FORBIDDEN");
    await set("c", 1);
    expect(reader.text()).toBe("");
    await read(1).answer();
    expect(reader.text()).toBe("a0 b0 c1");
  });

  it("doesn't replace a newer change from elsewhere with its late answer", async () => {
    const { update, rows, set, tell, changeElsewhere } = serveRows();
    await rows.load("red");
    const sent = holdRequests(update);
    await set("a", 1);
    sent(0).arrive();
    changeElsewhere("a", 2);
    await tell();
    await rows.load("red");
    await sent(0).answer();
    expect(spell(await rows.load("red"))).toBe("a2 b0");
  });
});

describe("a reorder, with the counts as positions", () => {
  async function reorder(counts: number[], from: number, to: number) {
    const { update, rows, shown, ...rest } = serveRows({ counts });
    const reader = await shown();
    const sent = holdRequests(update);
    const ids = ["a", "b", "c"];
    const placed = reorderOrderedIds(ids, from, to).map((id, count) => ({ id, count }));
    const place = (held: Rows) => placed.reduce<Rows>(upsertById, held);
    const isStored = (row: Row) => rows.peek("red")?.some(({ id, count }) => id === row.id && count === row.count);
    const send = () =>
      sendInTurn(
        placed.filter((row) => !isStored(row)),
        update,
      );
    await settle(() => rows.write({ turn: "order", show: place, send, commit: place }).catch(ignore));
    return { ...rest, reader, sent, written: () => spell(update.mock.calls.flat()) };
  }

  it.each([
    [[0, 1, 2], 0, 2, "b0 c1 a2", "a2 b0 c1"],
    [[0, 0, 5], 0, 2, "c1 a2", "a2 b0 c1"],
    [[0, 1, 2], 1, 1, "", "a0 b1 c2"],
    [[0, 1, 2], 7, 0, "", "a0 b1 c2"],
    [[0, 1, 2], 2, 9, "", "a0 b1 c2"],
  ])("of %j from %i to %i writes %j", async (counts, from, to, writes, after) => {
    const { reader, sent, written } = await reorder(counts, from, to);
    for (const index of writes.split(" ").filter(Boolean).keys()) {
      expect(reader.text()).toBe(after);
      await sent(index).answer();
    }
    expect([written(), reader.text(), reader.state().busy.size]).toEqual([writes, after, 0]);
  });

  it("stops at a failure, puts the rows back and asks what the service has", async () => {
    const { list, reader, sent, written } = await reorder([0, 1, 2], 0, 2);
    const read = holdRequests(list);
    await sent(0).answer();
    await sent(1).fail();
    expect([written(), reader.text()]).toEqual(["b0 c1", "a0 b1 c2"]);
    await read(0).answer();
    expect(reader.text()).toBe("a0 b0 c2");
  });
});
