// @vitest-environment jsdom
import { upsertById } from "@shared/common/upsert";
import { DEVICE_OFFLINE_USER_MESSAGE } from "@shared/errors/connectivity";
import { cleanup, render, renderHook } from "@testing-library/react";
import { Activity, StrictMode } from "react";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { runAuthAccountSessionChange } from "../auth/account-change";
import { reorderOrderedIds } from "../kit/reorder/order";
import { holdRequests, settle } from "../testing/slow-network";
import { clearClientDataCaches, forgetDeletedTeam } from "./client-caches";
import { windowEvent } from "./data-events";
import { setSessionExpiryPaused } from "./fetch-pause";
import { releaseHeldWrites, sendInTurn } from "./pending-writes";
import { createResource, type Resource, useResource } from "./resource";
import { notifyEventsMissed, notifySessionReauthenticated, notifySessionRecovered } from "./session-buses";

interface Row {
  id: string;
  count: number;
}
type Rows = readonly Row[];
interface Changed {
  team?: string;
  syncFromCache?: boolean;
}

const spell = (rows: Rows | undefined) => rows?.map(({ id, count }) => id + count).join(" ");
const later = (ms: number) => settle(() => vi.advanceTimersByTime(ms));
const changeAccount = () => settle(() => runAuthAccountSessionChange(() => {}));
const ignore = () => {};

const Page = ({ rows }: { rows: Resource<string, Rows> }) => spell(useResource(rows, "red").data);

/** Every team has the same rows. A request is served when the test lets it arrive. */
function setUp({ restMs, counts = [0, 0] }: { restMs?: number; counts?: number[] } = {}) {
  const service: { rows: Rows } = { rows: counts.map((count, index) => ({ id: "abc".charAt(index), count })) };
  const list = vi.fn(async (_team: string, _held: Rows | undefined) => service.rows);
  const update = vi.fn(async (row: Row) => {
    service.rows = upsertById(service.rows, row);
    return row;
  });
  const [dispatch, changedBy] = windowEvent<Changed>(`changed-${crypto.randomUUID()}`);
  const rows = createResource({
    keyOf: (team: string) => team,
    teamOf: (team) => team,
    initial: [],
    read: (team, held: Rows | undefined) => list(team, held),
    changedBy,
    concerns: (change, team) => change.team === team,
    ...(restMs !== undefined && { restMs }),
  });
  const write = (id: string, count: number, only?: string) =>
    rows.write({
      turn: id,
      ...(only && { only }),
      show: (held) => upsertById(held, { id, count }),
      send: () => update({ id, count }),
      commit: upsertById,
    });
  function show(team: string | null = "red", options: Parameters<typeof useResource>[2] = {}) {
    const drawn: (string | undefined)[] = [];
    const hook = renderHook(
      (key) => {
        const state = useResource(rows, key, options);
        drawn.push(spell(state.data));
        return state;
      },
      { initialProps: team, wrapper: StrictMode },
    );
    return { ...hook, drawn, state: () => hook.result.current, text: () => spell(hook.result.current.data) };
  }
  return {
    service,
    list,
    update,
    rows,
    write,
    show,
    set: (id: string, count: number, only?: string) => settle(() => write(id, count, only).catch(ignore)),
    tell: (change?: Changed) => settle(() => dispatch(change)),
    changeElsewhere(id: string, count: number) {
      service.rows = upsertById(service.rows, { id, count });
    },
    async shown(...args: Parameters<typeof show>) {
      const reader = show(...args);
      await settle();
      return reader;
    },
  };
}

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  cleanup();
  clearClientDataCaches();
  setSessionExpiryPaused(false);
  vi.restoreAllMocks();
  vi.useRealTimers();
});

describe("reading", () => {
  it("asks once for all readers, never for the key null, and draws no key as another", async () => {
    const { list, show, changeElsewhere } = setUp();
    const read = holdRequests(list);
    const [first, second, none] = [show(), show(), show(null)];
    expect([first.state().isLoading, none.state().isLoading]).toEqual([true, false]);
    await read(0).answer();
    expect([first.text(), second.text(), none.text(), show().drawn[0]]).toEqual(["a0 b0", "a0 b0", "", "a0 b0"]);
    expect(list).toHaveBeenCalledTimes(1);

    first.drawn.length = 0;
    first.rerender("blue");
    changeElsewhere("a", 1);
    await read(1).answer();
    expect(new Set(first.drawn)).toEqual(new Set(["", "a1 b0"]));
  });

  it("tells of a failure, and tries again when the service is back", async () => {
    const { list, show } = setUp();
    const read = holdRequests(list);
    const reader = show();
    await read(0).fail("FORBIDDEN");
    expect(reader.state()).toMatchObject({ isUnavailable: true, isLoading: false, failure: { code: "FORBIDDEN" } });
    await settle(notifySessionRecovered);
    await read(1).answer();
    expect(reader.state()).toMatchObject({ error: null, isUnavailable: false, hasLoaded: true });
  });

  it("keeps what is shown through its eviction and a failed reload, and still commits to it", async () => {
    const { list, shown, set } = setUp();
    const reader = await shown();
    await later(700_000);
    await shown("blue");
    await set("a", 1);
    const read = holdRequests(list);
    await settle(() => reader.state().refresh());
    expect(reader.state()).toMatchObject({ isRefreshing: true, isLoading: false });
    expect(spell(list.mock.lastCall?.[1])).toBe("a1 b0");
    await read(0).fail();
    expect(reader.text()).toBe("a1 b0");
    expect(reader.state()).toMatchObject({ error: expect.any(String), isUnavailable: false, isRefreshing: false });
  });

  it("brings neither a value that is too old nor an old failure on screen", async () => {
    const { list, rows, show, shown } = setUp();
    (await shown()).unmount();
    await later(600_000);
    expect(rows.peek("red")).toBeUndefined();
    const read = holdRequests(list);
    const failing = show();
    await read(0).fail();
    failing.unmount();
    expect(show().state()).toMatchObject({ data: [], isLoading: true, error: null });
  });

  it("reads nothing behind a hidden page, which comes back with what it showed and catches up", async () => {
    const { list, rows, tell, changeElsewhere } = setUp();
    const page = (mode: "visible" | "hidden") => (
      <Activity mode={mode}>
        <Page rows={rows} />
      </Activity>
    );
    const { container, rerender, unmount } = render(page("visible"));
    await settle();
    const read = holdRequests(list);
    await settle(() => rerender(page("hidden")));
    changeElsewhere("a", 1);
    await tell();
    await later(700_000);
    expect(list).not.toHaveBeenCalled();
    await settle(() => rerender(page("visible")));
    expect(container.textContent).toBe("a0 b0");
    await read(0).answer();
    expect(container.textContent).toBe("a1 b0");

    await settle(() => rerender(page("hidden")));
    unmount();
    await later(700_000);
    expect(rows.peek("red")).toBeUndefined();
  });

  it.each([
    [{}, 0, 0],
    [{ forceOnMount: true }, 1, 1],
    [{ refreshOnFocus: true }, 0, 0],
    [{ refreshOnFocus: "force" }, 0, 1],
  ] as const)(
    "of what is fresh, with %j, has asked %i times at first and %i after a focus",
    async (options, ...asked) => {
      const { list, rows, shown } = setUp();
      await rows.load("red");
      list.mockClear();
      await shown("red", options);
      const atFirst = list.mock.calls.length;
      await settle(() => window.dispatchEvent(new Event("focus")));
      expect([atFirst, list.mock.calls.length]).toEqual(asked);
    },
  );

  it("ends a forced refresh with an answer from after it", async () => {
    const { list, show, changeElsewhere } = setUp();
    const read = holdRequests(list);
    const reader = show();
    await settle(read(0).arrive);
    changeElsewhere("a", 1);
    const ended = vi.fn();
    await settle(() => reader.state().refresh({ force: true }).then(ended));
    await read(0).answer();
    expect(ended).not.toHaveBeenCalled();
    await read(1).answer();
    expect([reader.text(), ended.mock.calls.length]).toEqual(["a1 b0", 1]);
  });

  it("is refreshing until the last of two overlapping reloads has ended", async () => {
    const { list, shown, tell } = setUp();
    const reader = await shown();
    const read = holdRequests(list);
    await tell();
    await tell();
    await read(0).answer();
    expect(reader.state().isRefreshing).toBe(true);
    await read(1).answer();
    expect(reader.state().isRefreshing).toBe(false);
  });

  it("loads without a hook, and rejects when there is no answer to give", async () => {
    const { list, rows } = setUp();
    expect([rows.peek("red"), list.mock.calls.length]).toEqual([undefined, 0]);
    expect((await Promise.all([rows.load("red"), rows.load("red")])).map(spell)).toEqual(["a0 b0", "a0 b0"]);
    await rows.load("red");
    expect(list).toHaveBeenCalledTimes(1);

    list.mockRejectedValueOnce({ code: "FORBIDDEN" });
    await expect(rows.load("red", { force: true })).rejects.toEqual({ code: "FORBIDDEN" });
    setSessionExpiryPaused(true);
    await expect(rows.load("blue")).rejects.toMatchObject({ code: "UNAUTHORIZED" });
    setSessionExpiryPaused(false);
    vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
    await expect(rows.load("blue")).rejects.toMatchObject({ message: DEVICE_OFFLINE_USER_MESSAGE });
    expect(spell(await rows.load("red"))).toBe("a0 b0");
  });
});

describe("a write", () => {
  it("shows at once in every reader, is confirmed only by its answer, and never flickers", async () => {
    const { update, rows, shown, set } = setUp();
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

  it("leaves other keys alone when it names its own", async () => {
    const { list, update, shown, set, tell } = setUp();
    const [red, blue] = [await shown(), await shown("blue")];
    const sent = holdRequests(update);
    list.mockClear();
    await set("c", 1, "red");
    await tell({ team: "blue" });
    expect([red.text(), blue.text(), blue.state().busy.size]).toEqual(["a0 b0 c1", "a0 b0", 0]);
    await sent(0).fail();
    expect(list.mock.calls.map(([team]) => team)).toEqual(["blue", "red"]);
  });

  it("takes back only itself when it fails, rejects, and asks what is stored once the others have ended", async () => {
    const { list, update, shown, set, write } = setUp();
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

  it("waits for its turn and builds on what was confirmed before it", async () => {
    const { update, rows, shown } = setUp();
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

  it("outlasts a first read that was served before it, however close their answers are", async () => {
    for (let ticks = -8; ticks <= 8; ticks += 1) {
      const { list, update, rows, write } = setUp();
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

  it("has a list that couldn't be read asked for again, and never passes for the whole list", async () => {
    const { list, show, set } = setUp();
    const read = holdRequests(list);
    const reader = show();
    await read(0).fail("FORBIDDEN");
    await set("c", 1);
    expect(reader.text()).toBe("");
    await read(1).answer();
    expect(reader.text()).toBe("a0 b0 c1");
  });

  it("doesn't bury a newer change under its late answer", async () => {
    const { update, rows, set, tell, changeElsewhere } = setUp();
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
    const { update, rows, shown, ...rest } = setUp({ counts });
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

describe("an event", () => {
  it.each([
    ["of one team", { team: "red" }, ["red"]],
    ["of a team that isn't shown", { team: "green" }, ["green"]],
    ["without a detail", undefined, ["red", "blue", "green"]],
    ["about the cache", { team: "red", syncFromCache: true }, []],
    ["that was missed", "missed", ["red", "blue", "green"]],
  ] as const)("%s outdates what it concerns, however fresh", async (_, change, teams) => {
    const { list, rows, shown, tell } = setUp();
    await shown();
    await shown("blue");
    await rows.load("green");
    list.mockClear();
    await (change === "missed" ? settle(notifyEventsMissed) : tell(change));
    const asked = () => list.mock.calls.map(([team]) => team);
    expect(asked()).toEqual(teams.filter((team) => team !== "green"));
    await shown("green");
    expect(asked()).toEqual(teams);
  });

  it("is followed once the running writes have ended, by one read", async () => {
    const { list, update, shown, set, tell, changeElsewhere } = setUp();
    const reader = await shown();
    const sent = holdRequests(update);
    list.mockClear();
    await set("a", 1);
    await set("a", 2);
    changeElsewhere("b", 7);
    await tell();
    await sent(0).answer();
    await tell();
    expect(list).not.toHaveBeenCalled();
    await sent(1).answer();
    expect([reader.text(), list.mock.calls.length]).toEqual(["a2 b7", 1]);
  });

  it("is made up for after a pause of fetching and after being offline", async () => {
    const { shown, tell, changeElsewhere } = setUp();
    const reader = await shown();
    setSessionExpiryPaused(true);
    changeElsewhere("a", 1);
    await tell();
    expect(reader.text()).toBe("a0 b0");
    setSessionExpiryPaused(false);
    await settle(notifySessionReauthenticated);
    expect(reader.text()).toBe("a1 b0");

    const online = vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
    changeElsewhere("a", 2);
    await tell();
    online.mockReturnValue(true);
    await settle(notifySessionRecovered);
    expect(reader.text()).toBe("a2 b0");
  });

  it("is paced by a rest, and put off but never left out as the echo of a write", async () => {
    const { list, shown, set, tell } = setUp({ restMs: 5000 });
    await shown();
    list.mockClear();
    const steps: [step: () => Promise<void>, reads: number][] = [
      [tell, 1],
      [tell, 1],
      [() => later(4999), 1],
      [() => later(1), 2],
      [() => later(10_000), 2],
      [() => set("a", 1), 2],
      [() => later(2000), 2],
      [tell, 2],
      [() => later(29_999), 2],
      [() => later(1), 3],
      [() => later(5000), 3],
      [tell, 4],
    ];
    for (const [index, [step, reads]] of steps.entries()) {
      await step();
      expect([index, list.mock.calls.length]).toEqual([index, reads]);
    }
  });
});

describe("what is forgotten", () => {
  it("leaves nothing of one account to the next, whenever its answers come", async () => {
    const { service, list, update, rows, shown, write } = setUp();
    const reader = await shown();
    const [sent, read] = [holdRequests(update), holdRequests(list)];
    const outcomes: unknown[] = [];
    const note = (promise: Promise<unknown>) => promise.catch(({ code }) => outcomes.push(code));
    await settle(() => [write("a", 1), write("a", 2), rows.load("red", { force: true })].map(note));
    sent(0).arrive();
    read(0).arrive();

    service.rows = [{ id: "z", count: 0 }];
    reader.drawn.length = 0;
    await changeAccount();
    expect(reader.state()).toMatchObject({ data: [], isLoading: true, busy: new Set() });
    await read(1).answer();
    await settle(() => write("a", 9));
    await sent(1).answer();
    await read(0).answer();
    await sent(0).answer();
    expect(new Set(reader.drawn)).toEqual(new Set(["", "z0", "z0 a9"]));
    expect([outcomes, update.mock.calls.length]).toEqual([["UNAUTHORIZED", "UNAUTHORIZED"], 2]);
  });

  it("drops a team's entry and its read under way, and no other team's", async () => {
    const { list, rows, shown } = setUp();
    const [red, blue] = [await shown(), await shown("blue")];
    const read = holdRequests(list);
    await settle(() => rows.outdate("red"));
    await settle(() => forgetDeletedTeam("red"));
    await read(1).fail("TEAM_NOT_FOUND");
    await read(0).answer();
    expect([red.text(), rows.peek("red"), blue.text()]).toEqual(["", undefined, "a0 b0"]);
    expect(red.state().isUnavailable).toBe(true);
    await settle(red.state().refresh);
    await read(2).answer();
    expect(red.text()).toBe("a0 b0");
  });
});

it.each([1, 2, 3, 4, 5, 6, 7, 8])("ends up showing what the service has, in random play %i", async (seed) => {
  let state = seed * 7919;
  const pick = (count: number) => {
    state = (state * 48_271) % 2_147_483_647;
    return state % count;
  };
  const { service, list, update, rows, shown, set, tell, changeElsewhere } = setUp();
  const readers = [await shown(), await shown("blue")];
  const queues = [
    { mock: list, held: holdRequests(list), ended: new Set<number>() },
    { mock: update, held: holdRequests(update), ended: new Set<number>() },
  ];
  const open = () =>
    queues.flatMap(({ mock, held, ended }) =>
      [...mock.mock.calls.keys()]
        .filter((index) => !ended.has(index))
        .map((index) => ({ request: held(index), end: () => ended.add(index) })),
    );
  async function finish(how: "answer" | "fail") {
    const waiting = open();
    const one = waiting[pick(waiting.length || 1)];
    one?.end();
    await one?.request[how]();
  }
  for (let step = 1; step <= 60; step += 1) {
    const id = "ab".charAt(pick(2));
    const moves = [
      () => set(id, step),
      () => finish("answer"),
      () => finish("answer"),
      () => finish("fail"),
      () => open()[pick(3)]?.request.arrive(),
      () => settle(() => rows.load("red", { force: true }).catch(ignore)),
      () => readers[1]?.rerender(pick(2) ? "blue" : "green"),
      () => {
        changeElsewhere(id, -step);
        return tell();
      },
    ];
    await moves[pick(moves.length)]?.();
  }
  await settle(notifySessionRecovered);
  while (open().length > 0) {
    await finish("answer");
  }
  expect(readers.map((reader) => reader.text())).toEqual([spell(service.rows), spell(service.rows)]);
  expect(readers[0]?.state()).toMatchObject({ error: null, isRefreshing: false, busy: new Set() });
});
