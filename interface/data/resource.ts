import { readField } from "@shared/common/read-field";
import { createClientId } from "@shared/productivity/client-id";
import { useCallback, useEffect, useInsertionEffect, useSyncExternalStore } from "react";
import { resolveErrorMessage } from "../base/error-messages";
import { useLatest } from "../base/use-latest";
import type { SubscribeDataChanged } from "./data-events";
import { createResourceSlots, type ResourceSource } from "./resource-slots";
import type { RefreshOptions, StaleResourceState } from "./use-stale-resource";
import { enqueueWrite, readBeforeWrite, refuseInOtherAccount, watchAccount } from "./write-queue";

export interface ResourceConfig<Key, Value, Change> extends ResourceSource<Key, Value> {
  /** The value shown before anything has been read, and for the key null. */
  initial: Value;
  changedBy?: SubscribeDataChanged<Change>;
  /** Whether an event concerns a key. An event without a detail concerns every key. */
  concerns?: (change: Change, key: Key) => boolean;
  resolveError?: (failure: unknown) => string;
}

/** One key, or a test for keys. Left out, it means every key. */
type ResourceKeys<Key> = Key | ((key: Key) => boolean);

export interface ResourceWrite<Key, Value, Answer> {
  /** Writes with the same turn are sent one after another, across all resources. Usually a record's id. */
  turn?: string;
  /** The keys that the write changes. They show it, receive its answer, and are read again if it fails. */
  only?: ResourceKeys<Key>;
  /** The change as it is shown until the answer arrives. Must tolerate a value that already contains it. */
  show?: (value: Value, key: Key) => Value;
  /** Sends the request, once earlier writes of the same turn have ended. `peek` then includes their answers. */
  send: () => Promise<Answer>;
  /** Puts the answer into a value. Must tolerate a value that already contains it. */
  commit: (value: Value, answer: Answer, key: Key) => Value;
}

export interface ResourceState<Value> extends Omit<StaleResourceState<Value>, "setData"> {
  /** The error behind the message in `error`. */
  failure: unknown;
  /** The turns with a write that is running or waiting. */
  busy: ReadonlySet<string>;
}

export interface ResourceOptions {
  /** Ask the service on first use of each key, even if its value is still fresh. */
  forceOnMount?: boolean;
  refreshOnFocus?: boolean | "force";
}

export type Resource<Key extends {}, Value> = ReturnType<typeof createResource<Key, Value>>;

/** One kind of data of the service, by key. It is cached, reloaded after events, and changed with `write`. */
export function createResource<Key extends {}, Value, Change = never>(config: ResourceConfig<Key, Value, Change>) {
  const { keyOf, initial, changedBy, concerns, resolveError = resolveErrorMessage } = config;
  const slots = createResourceSlots(config, () =>
    changedBy?.((change) => {
      if (readField(change, "syncFromCache") !== true) {
        slots.hearChange((key) => change === undefined || (concerns?.(change, key) ?? true));
      }
    }),
  );

  function toTest(keys: ResourceKeys<Key> | undefined): (key: Key) => boolean {
    return keys instanceof Function ? (key) => keys(key) : (key) => keys === undefined || keyOf(key) === keyOf(keys);
  }

  const peekShown = (key: Key): Value | undefined => slots.viewOf(key).shown?.value;

  async function load(key: Key, { force = false } = {}): Promise<Value> {
    const isSameAccount = watchAccount();
    const outcome = await slots.refresh(key, { force, quiet: true });
    refuseInOtherAccount(isSameAccount);
    if ("failure" in outcome) {
      throw outcome.failure;
    }
    return outcome.value;
  }

  return {
    /** Rejects when `send` rejects. After a change of account the answer is not stored. */
    async write<Answer>({ turn, only, show, send, commit }: ResourceWrite<Key, Value, Answer>): Promise<Answer> {
      const running = slots.beginWrite({ turn, reaches: toTest(only), show });
      try {
        return await enqueueWrite(turn ?? createClientId(), async () => {
          const answer = await send();
          running.confirm((value, key) => commit(value, answer, key));
          return answer;
        });
      } catch (failure) {
        running.fail();
        throw failure;
      }
    },

    /** Applies a change that the service has confirmed outside of `write`. Keys that were never read stay unread. */
    commit: (change: (value: Value, key: Key) => Value, only?: ResourceKeys<Key>): void =>
      slots.commit(change, toTest(only)),

    /** Marks values as outdated. Those on screen are read again after their running writes, others on next use. */
    outdate: (only?: ResourceKeys<Key>): void => slots.outdate(toTest(only)),

    /** The confirmed value, without changes that are still being sent. Never asks the service. */
    peek: (key: Key): Value | undefined => slots.find(key)?.held?.value,

    /** Whether the confirmed value is known to be old, after an event for example. */
    isOutdated: (key: Key): boolean => slots.isOutdated(key),

    /** The value as it is on screen, including changes that are still being sent. Never asks the service. */
    peekShown,

    /** The confirmed values of all keys that have been read. */
    peekAll: (): Value[] => slots.findAll().flatMap(({ held }) => (held ? [held.value] : [])),

    /** Resolves to the confirmed value, after reading it again if it isn't fresh. Rejects when that read fails. */
    load,

    /**
     * For the `send` of a write that has to contain a whole list: the value as the service has it now. The user's change
     * is then applied to that, with `replayListEdit` for example, so that it takes back nobody else's.
     */
    readForWrite: (key: Key): Promise<Value> =>
      readBeforeWrite(
        () => load(key, { force: true }),
        () => peekShown(key),
      ),

    /** Internals that only `useResource` uses. */
    inner: { slots, keyOf, initial, resolveError },
  };
}

/** Shows the value of one key and keeps it up to date. The key null loads nothing. */
export function useResource<Key extends {}, Value>(
  resource: Resource<Key, Value>,
  key: Key | null,
  { forceOnMount = false, refreshOnFocus = false }: ResourceOptions = {},
): ResourceState<Value> {
  const { slots, keyOf, initial, resolveError } = resource.inner;
  const text = key === null ? null : keyOf(key);
  const latestKey = useLatest(key);

  // Insertion effects keep running while a kept page is hidden, so the value is still there when the page comes back.
  // biome-ignore lint/correctness/useExhaustiveDependencies: `text` identifies the key
  useInsertionEffect(() => (key === null ? undefined : slots.hold(key)), [slots, text]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: `text` identifies the key
  useEffect(() => (key === null ? undefined : slots.watch(key, forceOnMount)), [slots, text, forceOnMount]);

  const refresh = useCallback(
    async (options: RefreshOptions = {}) => {
      if (latestKey.current !== null) {
        await slots.refresh(latestKey.current, options);
      }
    },
    [slots, latestKey],
  );

  useEffect(() => {
    if (!refreshOnFocus) {
      return;
    }
    const renew = () => void refresh({ force: refreshOnFocus === "force" });
    window.addEventListener("focus", renew);
    return () => window.removeEventListener("focus", renew);
  }, [refreshOnFocus, refresh]);

  const { shown, busy, isLoading, isRefreshing, failed } = useSyncExternalStore(slots.subscribe, () =>
    slots.viewOf(key),
  );
  const hasLoaded = shown !== undefined || failed !== undefined;
  return {
    data: shown ? shown.value : initial,
    isLoading: key !== null && isLoading && !hasLoaded,
    isRefreshing,
    hasLoaded,
    error: failed ? resolveError(failed.failure) : null,
    failure: failed?.failure,
    isUnavailable: failed !== undefined && shown === undefined,
    busy,
    refresh,
  };
}
