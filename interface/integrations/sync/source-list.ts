import { useEffect, useEffectEvent, useRef, useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import type { Page, SyncTool } from "./tool";
import { reloadIfOutdated } from "./use-binding-actions";

interface ListState<Item> {
  items: readonly Item[];
  nextCursor: string | null;
  hasLoaded: boolean;
  loading: "first" | "more" | null;
  error: string | null;
}

interface SourceListOptions<Item> {
  tool: SyncTool;
  teamId: string | null;
  /** If null, nothing is loaded. */
  read: ((cursor?: string) => Promise<Page<Item>>) | null;
  /** In English. */
  failure: string;
  moreFailure?: string;
}

export type SourceList<Item extends { id: string }> = ReturnType<typeof useSourceList<Item>>;

/** A list from another tool. Loaded when the component is mounted, and not cached. */
export function useSourceList<Item extends { id: string }>({
  tool,
  teamId,
  read,
  failure,
  moreFailure = failure,
}: SourceListOptions<Item>) {
  const [state, setState] = useState<ListState<Item>>({
    items: [],
    nextCursor: null,
    hasLoaded: false,
    // Loading only starts after the first frame, which must not show an empty list.
    loading: read && "first",
    error: null,
  });
  const latestLoad = useRef(0);

  async function load(cursor?: string) {
    if (!read) {
      return;
    }
    // A page is ignored if the list was reloaded in the meantime.
    latestLoad.current += cursor === undefined ? 1 : 0;
    const own = latestLoad.current;
    const settle = (change: (current: ListState<Item>) => Partial<ListState<Item>>) =>
      own === latestLoad.current && setState((current) => ({ ...current, ...change(current) }));
    settle(() => ({ loading: cursor === undefined ? "first" : "more", error: null }));
    try {
      const { items, nextCursor } = await read(cursor);
      settle((current) => ({
        // Pages may overlap if the list has changed in the meantime.
        items: [...new Map([...(cursor ? current.items : []), ...items].map((item) => [item.id, item])).values()],
        nextCursor,
        hasLoaded: true,
        loading: null,
      }));
    } catch (reason) {
      reloadIfOutdated(tool, teamId, reason);
      settle(() => ({
        loading: null,
        error: resolveErrorMessage(reason, cursor === undefined ? failure : moreFailure),
      }));
    }
  }

  const begin = useEffectEvent(() => void load());
  useEffect(() => begin(), []);

  const { items, nextCursor, hasLoaded, loading, error } = state;
  return {
    items,
    error,
    hasMore: nextCursor !== null,
    /** True until the first page has loaded. */
    isLoading: loading === "first" && !hasLoaded,
    loadingMore: loading === "more",
    reload: () => void load(),
    loadMore: () => (nextCursor === null || loading ? undefined : void load(nextCursor)),
  };
}
