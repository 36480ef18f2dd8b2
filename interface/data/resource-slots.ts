import { createBus } from "../base/bus";
import { createStateCell, type StateCell } from "../base/state-cell";
import { createAccountCache, registerClearableCache, registerTeamCache } from "./client-caches";
import { createReadPace } from "./read-pace";
import {
  subscribeAccountSessionReset,
  subscribeEventsMissed,
  subscribeSessionReauthenticated,
  subscribeSessionRecovery,
} from "./session-buses";
import type { StaleCacheAges } from "./stale-cache";
import { runStaleResourceFetch } from "./stale-resource";
import { ECHO_WAIT_MS } from "./task-echoes";
import type { RefreshOptions } from "./use-stale-resource";
import { sessionEndedError } from "./write-queue";

export interface ResourceSource<Key, Value> {
  /** Keys of the same text are the same. */
  keyOf: (key: Key) => string;
  /** What belongs to a team is forgotten with it. */
  teamOf?: (key: Key) => string | null | undefined;
  /** `held` is what is confirmed so far: to keep when nothing differs, or to read as many pages again. */
  read: (key: Key, held: Value | undefined) => Promise<Value>;
  /** For a read that costs too much to follow every event: the rest between two. */
  restMs?: number;
  /** Others write to it as well: an event soon after an own write counts as their news, not as its echo. */
  isShared?: boolean;
  ages?: StaleCacheAges;
}

type Test<Key> = (key: Key) => boolean;
type Change<Key, Value> = (value: Value, key: Key) => Value;
type Outcome<Value> = { value: Value } | { failure: unknown };
/** How soon an outdated key is read again: at once, or as the pace has it for an event of that origin. */
type Urgency = "now" | "echo" | "elsewhere";

export interface RunningWrite<Key, Value> {
  turn: string | undefined;
  reaches: Test<Key>;
  show: Change<Key, Value> | undefined;
}

/** What all readers of a key see. */
export interface View<Value> {
  shown: { value: Value } | undefined;
  failed: { failure: unknown } | undefined;
  isLoading: boolean;
  isRefreshing: boolean;
  busy: ReadonlySet<string>;
}

export interface Slot<Key, Value> {
  key: Key;
  text: string;
  /** What the service has confirmed. */
  held: { value: Value } | undefined;
  view: StateCell<View<Value>>;
  /** Mounted readers, hidden ones too, and running loads. While there is one, the value stays however old it is. */
  holders: number;
  /** The readers on screen. */
  watchers: number;
  /** Grows when the value is forgotten: what was begun before is dropped. */
  generation: number;
  latestLoad: number;
  /** What was committed since the read under way began, which may have been served before it. */
  sinceRead: Change<Key, Value>[] | undefined;
  /** It was outdated during a write. */
  waiting: Urgency | undefined;
  writtenAt: number;
  pace: { ask: ReturnType<typeof createReadPace>["ask"]; stop: () => void } | undefined;
}

const NO_TURNS: ReadonlySet<string> = new Set();
const UNREAD = { shown: undefined, failed: undefined, isLoading: true, isRefreshing: false, busy: NO_TURNS };

/** The state behind a resource, one slot for each key. `listen` is called once, before the first read. */
export function createResourceSlots<Key, Value>(source: ResourceSource<Key, Value>, listen: () => unknown) {
  const { keyOf, teamOf, restMs } = source;
  const slots = new Map<string, Slot<Key, Value>>();
  const writes = new Set<RunningWrite<Key, Value>>();
  /** Holds the ages and the requests. The values lie in the slots, so that no eviction takes one off the screen. */
  const cache = createAccountCache<void>(source.ages);
  const { subscribe, notify } = createBus();
  let isListening = false;

  const isExpired = (slot: Slot<Key, Value>) => slot.holders === 0 && !cache.isUsable(cache.get(slot.text));
  const slotsOf = (test: Test<Key>) => [...slots.values()].filter((slot) => test(slot.key));
  const writesTo = (slot: Slot<Key, Value>) => [...writes].filter((write) => write.reaches(slot.key));

  function find(key: Key) {
    const slot = slots.get(keyOf(key));
    return slot && !isExpired(slot) ? slot : undefined;
  }

  function open(key: Key): Slot<Key, Value> {
    const slot = find(key) ?? createSlot(key);
    slot.key = key;
    slot.holders += 1;
    return slot;
  }

  function createSlot(key: Key) {
    for (const expired of [...slots.values()].filter(isExpired)) {
      slots.delete(expired.text);
    }
    const slot: Slot<Key, Value> = {
      key,
      text: keyOf(key),
      held: undefined,
      view: createStateCell<View<Value>>(UNREAD),
      holders: 0,
      watchers: 0,
      generation: 0,
      latestLoad: 0,
      sinceRead: undefined,
      waiting: undefined,
      writtenAt: Number.NEGATIVE_INFINITY,
      pace: undefined,
    };
    slots.set(slot.text, slot);
    draw(slot);
    return slot;
  }

  function close(slot: Slot<Key, Value>) {
    slot.holders -= 1;
    if (slot.holders === 0) {
      // The next reader tries for itself.
      slot.view.set({ failed: undefined });
    }
  }

  /** Tells nobody: `notify` follows when all slots are drawn. */
  function draw(slot: Slot<Key, Value>) {
    const running = writesTo(slot);
    const turns = running.flatMap(({ turn }) => turn ?? []);
    slot.view.set({
      shown: running.reduce(
        (held, { show }) => (held && show ? { value: show(held.value, slot.key) } : held),
        slot.held,
      ),
      busy: turns.length > 0 ? new Set(turns) : NO_TURNS,
    });
  }

  async function read(slot: Slot<Key, Value>) {
    const sinceRead: Change<Key, Value>[] = [];
    slot.sinceRead = sinceRead;
    try {
      const fetched: Value = await source.read(slot.key, slot.held?.value);
      if (slot.sinceRead === sinceRead) {
        slot.held = { value: sinceRead.reduce((value, change) => change(value, slot.key), fetched) };
        slot.view.set({ failed: undefined });
        draw(slot);
        notify();
      }
    } finally {
      if (slot.sinceRead === sinceRead) {
        slot.sinceRead = undefined;
      }
    }
  }

  async function load(key: Key, { force, quiet }: RefreshOptions = {}): Promise<Outcome<Value>> {
    if (!isListening) {
      isListening = true;
      listen();
    }
    const slot = open(key);
    const { text, generation } = slot;
    const number = ++slot.latestLoad;
    const isRemembered = () => slot.generation === generation;
    const tell = (part: Partial<View<Value>>) => {
      if (isRemembered() && slot.latestLoad === number) {
        slot.view.set(part);
        notify();
      }
    };
    if (slot.held && !cache.isUsable(cache.get(text))) {
      cache.set(text, undefined, { outdated: true });
    }
    let failed: { failure: unknown } | undefined;
    await runStaleResourceFetch({
      cache,
      key: text,
      force,
      fetcher: () => read(slot),
      isCurrent: isRemembered,
      shouldApplyRemoteUpdate: isRemembered,
      resolveError(failure) {
        failed = { failure };
        return "";
      },
      emit: {
        data() {},
        loaded() {},
        loading: (isLoading) => tell({ isLoading }),
        refreshing: (isRefreshing) => tell({ isRefreshing: isRefreshing && !quiet }),
        error(message) {
          failed = message === null ? undefined : failed;
          tell({ failed });
        },
      },
    });
    close(slot);
    // Without either, the session has run out or the team is gone.
    return failed ?? slot.held ?? { failure: sessionEndedError() };
  }

  function outdateSlot(slot: Slot<Key, Value>, urgency: Urgency, quiet = false) {
    cache.outdate(slot.text);
    if (writesTo(slot).length > 0) {
      slot.waiting = slot.waiting === "now" ? "now" : urgency;
    } else if (slot.pace && restMs !== undefined && urgency !== "now") {
      slot.pace.ask(urgency, restMs);
    } else if (slot.watchers > 0) {
      void load(slot.key, { quiet });
    }
  }

  function outdate(test: Test<Key>) {
    for (const slot of slotsOf(test)) {
      outdateSlot(slot, "now");
    }
  }

  function commit(change: Change<Key, Value>, test: Test<Key>) {
    for (const slot of slotsOf(test)) {
      slot.sinceRead?.push(change);
      if (slot.held) {
        const value = change(slot.held.value, slot.key);
        slot.held = value === slot.held.value ? slot.held : { value };
      } else if (slot.view.get().failed && !slot.sinceRead) {
        // Its readers have no value to change, and would never see what was written.
        outdateSlot(slot, "now");
      }
      draw(slot);
    }
    notify();
  }

  function forget(test: Test<Key>) {
    for (const slot of slotsOf(test)) {
      cache.invalidate(slot.text);
      cache.inFlight.delete(slot.text);
      slot.generation += 1;
      slot.held = slot.sinceRead = slot.waiting = undefined;
      slot.view.set(UNREAD);
      draw(slot);
    }
    notify();
  }

  const all = () => true;
  registerClearableCache(() => {
    writes.clear();
    forget(all);
  });
  registerTeamCache((teamId) => {
    const isOfTeam = (key: Key) => teamOf?.(key) === teamId;
    forget(isOfTeam);
    outdate(isOfTeam);
  });
  for (const subscribeTo of [subscribeAccountSessionReset, subscribeSessionReauthenticated, subscribeEventsMissed]) {
    subscribeTo(() => outdate(all));
  }
  subscribeSessionRecovery(() => {
    for (const slot of slotsOf(all)) {
      // Also what was never asked for, because the device was offline or fetching was paused.
      const isBehind = slot.view.get().failed || !slot.held || cache.get(slot.text)?.outdated;
      if (slot.watchers > 0 && isBehind) {
        void load(slot.key, { force: true });
      }
    }
  });

  return {
    subscribe,
    find,
    findAll: () => [...slots.values()].filter((slot) => !isExpired(slot)),
    commit,
    outdate,
    viewOf: (key: Key | null): View<Value> => (key === null ? undefined : find(key)?.view.get()) ?? UNREAD,

    /** A forced one ends with an answer that was asked for after it. */
    refresh(key: Key, options: RefreshOptions) {
      if (options.force) {
        cache.outdate(keyOf(key));
      }
      return load(key, options);
    },

    hold(key: Key): () => void {
      const slot = open(key);
      return () => close(slot);
    },

    watch(key: Key, force: boolean): () => void {
      const slot = open(key);
      slot.watchers += 1;
      if (restMs !== undefined && !slot.pace) {
        const { ask, start } = createReadPace(() => outdateSlot(slot, "now", true));
        slot.pace = { ask, stop: start() };
      }
      void load(key, { force });
      return () => {
        slot.watchers -= 1;
        if (slot.watchers === 0) {
          slot.pace?.stop();
          slot.pace = undefined;
        }
        close(slot);
      };
    },

    hearChange(test: Test<Key>) {
      for (const slot of slotsOf(test)) {
        const isOwn = writesTo(slot).length > 0 || performance.now() - slot.writtenAt <= ECHO_WAIT_MS;
        outdateSlot(slot, isOwn && !source.isShared ? "echo" : "elsewhere");
      }
    },

    beginWrite(write: RunningWrite<Key, Value>) {
      const unchanged = (value: Value) => value;
      writes.add(write);
      slotsOf(write.reaches).forEach(draw);
      notify();

      function end(change: Change<Key, Value>, urgency?: Urgency) {
        // It is gone already when the account has changed.
        if (!writes.delete(write)) {
          return;
        }
        commit(change, write.reaches);
        for (const slot of slotsOf(write.reaches)) {
          const due = urgency ?? slot.waiting;
          slot.waiting = undefined;
          slot.writtenAt = performance.now();
          // Once more: the answer may just have been laid over a read that was newer.
          if (due) {
            outdateSlot(slot, due);
          }
        }
      }
      // After a failure a part of the write may be stored all the same.
      return { confirm: (change: Change<Key, Value>) => end(change), fail: () => end(unchanged, "now") };
    },
  };
}
