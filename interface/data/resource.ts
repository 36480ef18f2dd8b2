import { readField } from "@shared/common/read-field";
import { createClientId } from "@shared/productivity/client-id";
import { useCallback, useEffect, useInsertionEffect, useSyncExternalStore } from "react";
import { resolveErrorMessage } from "../base/error-messages";
import { useLatest } from "../base/use-latest";
import type { SubscribeDataChanged } from "./data-events";
import { createResourceSlots, type ResourceSource } from "./resource-slots";
import type { RefreshOptions, StaleResourceState } from "./use-stale-resource";
import { enqueueWrite, refuseInOtherAccount, watchAccount } from "./write-queue";

export interface ResourceConfig<Key, Value, Change> extends ResourceSource<Key, Value> {
  /** Shown while nothing has been read, and for the key null. */
  initial: Value;
  changedBy?: SubscribeDataChanged<Change>;
  /** Not asked about an event without a detail, which concerns every key. */
  concerns?: (change: Change, key: Key) => boolean;
  resolveError?: (failure: unknown) => string;
}

/** One key, or all that pass a test. Where it is left out, every key is meant. */
export type ResourceKeys<Key> = Key | ((key: Key) => boolean);

export interface ResourceWrite<Key, Value, Answer> {
  /** Writes of one turn, usually a record's id, wait for each other, also those of two resources. */
  turn?: string;
  /** The keys that it shows in, is committed to and outdates when it fails. */
  only?: ResourceKeys<Key>;
  /** Laid over what is confirmed until the answer. A read may bring the same change meanwhile. */
  show?: (value: Value, key: Key) => Value;
  /** Runs in its turn, when `peek` has what the write before it confirmed. */
  send: () => Promise<Answer>;
  /** Must be safe to apply twice: a read may have brought the change already. */
  commit: (value: Value, answer: Answer, key: Key) => Value;
}

export interface ResourceState<Value> extends Omit<StaleResourceState<Value>, "setData"> {
  /** What `error` words. */
  failure: unknown;
  /** The turns that have a write under way or waiting. */
  busy: ReadonlySet<string>;
}

export interface ResourceOptions {
  /** The first load of each key asks the service however fresh the entry is. */
  forceOnMount?: boolean;
  refreshOnFocus?: boolean | "force";
}

export type Resource<Key extends {}, Value> = ReturnType<typeof createResource<Key, Value>>;

/** One kind of the service's data, by key: cached, kept in step with events, and changed through `write`. */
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

  return {
    /** Rejects as `send` does. After a change of account its answer is stored nowhere. */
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

    /** For a change that the service has confirmed in another way. It makes no entry. */
    commit: (change: (value: Value, key: Key) => Value, only?: ResourceKeys<Key>): void =>
      slots.commit(change, toTest(only)),

    /** What is shown is read again once its writes have ended, the rest when it is next asked for. */
    outdate: (only?: ResourceKeys<Key>): void => slots.outdate(toTest(only)),

    /** What is confirmed, without what writes show. Never loads. */
    peek: (key: Key): Value | undefined => slots.find(key)?.held?.value,

    /** What a reader sees, with what writes show. Never loads. */
    peekShown: (key: Key): Value | undefined => slots.viewOf(key).shown?.value,

    /** What is confirmed of every key that has been read. */
    peekAll: (): Value[] => slots.findAll().flatMap(({ held }) => (held ? [held.value] : [])),

    /** What is confirmed, read anew unless it is fresh. Rejects when that read fails. */
    async load(key: Key, { force = false } = {}): Promise<Value> {
      const isSameAccount = watchAccount();
      const outcome = await slots.refresh(key, { force, quiet: true });
      refuseInOtherAccount(isSameAccount);
      if ("failure" in outcome) {
        throw outcome.failure;
      }
      return outcome.value;
    },

    /** For `useResource`. */
    inner: { slots, keyOf, initial, resolveError },
  };
}

/** Shows one key of a resource and keeps it loaded. The key null loads nothing. */
export function useResource<Key extends {}, Value>(
  resource: Resource<Key, Value>,
  key: Key | null,
  { forceOnMount = false, refreshOnFocus = false }: ResourceOptions = {},
): ResourceState<Value> {
  const { slots, keyOf, initial, resolveError } = resource.inner;
  const text = key === null ? null : keyOf(key);
  const latestKey = useLatest(key);

  // The one kind of effect that lasts while a kept page is hidden, which so comes back with what it showed.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the text stands for the key
  useInsertionEffect(() => (key === null ? undefined : slots.hold(key)), [slots, text]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the text stands for the key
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
