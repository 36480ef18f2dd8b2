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
import { type Fetched, runStaleResourceFetch } from "./stale-resource";
import { ECHO_WAIT_MS } from "./task-echoes";
import type { RefreshOptions } from "./use-stale-resource";
import { sessionEndedError } from "./write-queue";

export interface ResourceSource<Key, Value> {
  /** Turns a key into text. Keys with the same text are the same. */
  keyOf: (key: Key) => string;
  /** The team that a key belongs to. When the team is gone, so is the key's value. */
  teamOf?: (key: Key) => string | null | undefined;
  /**
   * Asks the service. `held` is the confirmed value so far, for reads that reuse unchanged records or load as many
   * pages again.
   */
  read: (key: Key, held: Value | undefined) => Promise<Value>;
  /** For large lists: the pause between two reads that events ask for. */
  restMs?: number;
  /**
   * Set when other people change the same data. An event shortly after an own write then counts as their change, not as
   * an echo.
   */
  isShared?: boolean;
  ages?: StaleCacheAges;
}

type Test<Key> = (key: Key) => boolean;
type Change<Key, Value> = (value: Value, key: Key) => Value;
/** How soon an outdated key is read again: "now", or after the pause that fits an event of this origin. */
const URGENCIES = ["now", "elsewhere", "echo"] as const;
type Urgency = (typeof URGENCIES)[number];

export interface RunningWrite<Key, Value> {
  turn: string | undefined;
  reaches: Test<Key>;
  show: Change<Key, Value> | undefined;
}

/** What the readers of one key see. */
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
  /** The value that the service has confirmed. */
  held: { value: Value } | undefined;
  view: StateCell<View<Value>>;
  /**
   * The number of mounted readers (on hidden pages too) and running loads. While there is one, the value is kept,
   * however old.
   */
  holders: number;
  /** The number of readers that are on screen. */
  watchers: number;
  /** Grows whenever the value is dropped, so that requests from before that are ignored. */
  generation: number;
  latestLoad: number;
  /**
   * Changes committed since the running read began. Its answer may be older than they are, so they are applied to it
   * again.
   */
  sinceRead: Change<Key, Value>[] | undefined;
  /** Set when the key was outdated during a write: it is read again once the write has ended. */
  waiting: Urgency | undefined;
  pace: { ask: ReturnType<typeof createReadPace>["ask"]; stop: () => void } | undefined;
}

const NO_TURNS: ReadonlySet<string> = new Set();
const AT_REST = { isLoading: false, isRefreshing: false };
const UNREAD = { shown: undefined, failed: undefined, isLoading: true, isRefreshing: false, busy: NO_TURNS };

/** The state behind a resource, with one slot for each key. `listen` is called once, before the first read. */
export function createResourceSlots<Key, Value>(source: ResourceSource<Key, Value>, listen: () => unknown) {
  const { keyOf, teamOf, restMs } = source;
  const slots = new Map<string, Slot<Key, Value>>();
  const writes = new Set<RunningWrite<Key, Value>>();
  /** Writes whose own event may still arrive. Any further event is somebody else's change. */
  const awaited = new Set<RunningWrite<Key, Value>>();
  /**
   * Only tracks ages and running requests. The values are in the slots, so that an expired entry doesn't vanish from
   * the screen.
   */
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
      pace: undefined,
    };
    slots.set(slot.text, slot);
    draw(slot);
    return slot;
  }

  function close(slot: Slot<Key, Value>) {
    slot.holders -= 1;
    if (slot.holders === 0) {
      // The next reader starts without the old error.
      slot.view.set({ failed: undefined });
    }
  }

  /** Works out what a slot shows. Callers run `notify` once all slots are done. */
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

  /** Whether the running read was outdated by a change, so that another one follows. */
  const isReadAgain = (slot: Slot<Key, Value>) => cache.inFlight.get(slot.text)?.outdated === true;

  async function read(slot: Slot<Key, Value>) {
    const sinceRead: Change<Key, Value>[] = [];
    slot.sinceRead = sinceRead;
    try {
      const fetched: Value = await source.read(slot.key, slot.held?.value);
      if (slot.sinceRead === sinceRead) {
        slot.held = { value: sinceRead.reduce((value, change) => change(value, slot.key), fetched) };
        slot.view.set({ failed: undefined, ...(!isReadAgain(slot) && AT_REST) });
        draw(slot);
        notify();
      }
    } finally {
      if (slot.sinceRead === sinceRead) {
        slot.sinceRead = undefined;
      }
    }
  }

  async function load(key: Key, { force, quiet }: RefreshOptions = {}): Promise<Fetched<Value>> {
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
    const fetched = await runStaleResourceFetch({
      cache,
      key: text,
      force,
      fetcher: () => read(slot),
      onAsk: (held) =>
        tell({ isLoading: !held, isRefreshing: held !== undefined && !quiet, ...(held && { failed: undefined }) }),
      shouldApplyRemoteUpdate: isRemembered,
    });
    const failed = fetched && "failure" in fetched ? fetched : undefined;
    tell({ ...AT_REST, ...(fetched && { failed }) });
    close(slot);
    // With neither a failure nor a value, the session has expired or the team is gone.
    return failed ?? slot.held ?? { failure: sessionEndedError() };
  }

  function outdateSlot(slot: Slot<Key, Value>, urgency: Urgency, quiet = false) {
    cache.outdate(slot.text);
    if (writesTo(slot).length > 0) {
      slot.waiting = URGENCIES.find((one) => one === urgency || one === slot.waiting);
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
        // There is no value to apply the change to, so the readers need a new read to see what was written.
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
    awaited.clear();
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
      // Covers keys that were never asked for because the device was offline or fetching was paused.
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
    isOutdated: (key: Key) => cache.get(keyOf(key))?.outdated === true,
    viewOf: (key: Key | null): View<Value> => (key === null ? undefined : find(key)?.view.get()) ?? UNREAD,

    /** With `force`, resolves only with an answer to a request that was sent after this call. */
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
      const changed = slotsOf(test);
      const own = [...awaited].find((write) => changed.some(({ key }) => write.reaches(key)));
      if (own) {
        awaited.delete(own);
      }
      for (const slot of changed) {
        outdateSlot(slot, own?.reaches(slot.key) && !source.isShared ? "echo" : "elsewhere");
      }
    },

    beginWrite(write: RunningWrite<Key, Value>) {
      const unchanged = (value: Value) => value;
      writes.add(write);
      awaited.add(write);
      slotsOf(write.reaches).forEach(draw);
      notify();

      function end(change: Change<Key, Value>, urgency?: Urgency) {
        // A change of account has already removed the write.
        if (!writes.delete(write)) {
          return;
        }
        commit(change, write.reaches);
        for (const slot of slotsOf(write.reaches)) {
          const due = urgency ?? slot.waiting;
          slot.waiting = undefined;
          // Read again: the write's answer may have replaced a newer value that was read in the meantime.
          if (due) {
            outdateSlot(slot, due);
          }
        }
      }
      return {
        confirm(change: Change<Key, Value>) {
          // An event that takes exactly that long still counts.
          setTimeout(() => awaited.delete(write), ECHO_WAIT_MS + 1);
          end(change);
        },
        /** A failed write may have been stored in part, so the data is read again. */
        fail() {
          awaited.delete(write);
          end(unchanged, "now");
        },
      };
    },
  };
}
