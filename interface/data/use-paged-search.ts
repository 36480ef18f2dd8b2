import { useEffect, useState } from "react";
import { useDebouncedValue } from "../base/use-debounced-value";
import { useLatest } from "../base/use-latest";
import { type FailureResult, toFailure } from "./failure-result";

export const SEARCH_DEBOUNCE_MS = 300;
export const SEARCH_PAGE_SIZE = 25;

export interface PageRequest {
  q?: string;
  cursor?: string;
  pageSize: number;
}

export interface Page<Item> {
  items: readonly Item[];
  nextCursor: string | null;
}

interface PagedSearchOptions<Item> {
  /** What is searched in. A new scope starts a new search, null stops searching. */
  scope: string | null;
  /** The text as typed. */
  query: string;
  /** The shortest text to search for. If left out, an empty text is searched for too. */
  minQueryLength?: number;
  /** The longest text that the service accepts. */
  maxQueryLength: number;
  fetchPage: (request: PageRequest) => Promise<Page<Item>>;
  /** Identifies items, since pages overlap when the list changes in between. */
  keyOf: (item: Item) => string;
  /** Messages for failures that bring none of their own. */
  fallbacks: { first: string; more: string };
}

interface Answered<Item> extends Page<Item> {
  search: string | null;
  loadingMore: boolean;
  failure: FailureResult | null;
}

const NOTHING = { search: null, items: [], nextCursor: null, loadingMore: false, failure: null };

export type PagedSearch<Item> = ReturnType<typeof usePagedSearch<Item>>;

/** Searches page by page, once the typing pauses. Old results stay until the new ones arrive. */
export function usePagedSearch<Item>(options: PagedSearchOptions<Item>) {
  const { scope, query, minQueryLength = 0, maxQueryLength, keyOf, fetchPage, fallbacks } = options;
  const typed = query.trim().length < minQueryLength ? "" : query.trim().slice(0, maxQueryLength);
  // An emptied field is searched at once. Otherwise a new scope would first be searched for the old text.
  const paused = useDebouncedValue(typed, typed ? SEARCH_DEBOUNCE_MS : 0);
  const q = typed && paused;
  const [reloads, setReloads] = useState(0);
  const [answered, setAnswered] = useState<Answered<Item>>(NOTHING);
  const search = scope === null || q.length < minQueryLength ? null : JSON.stringify([scope, q, reloads]);
  const latest = useLatest(options);

  useEffect(() => {
    if (search === null) {
      setAnswered(NOTHING);
      return;
    }
    let isNewest = true;
    const { fetchPage, fallbacks } = latest.current;
    const settle = (outcome: Partial<Answered<Item>>) => isNewest && setAnswered({ ...NOTHING, ...outcome, search });
    fetchPage(pageRequest(q)).then(settle, (failure) => settle({ failure: toFailure(failure, fallbacks.first) }));
    return () => {
      isNewest = false;
    };
  }, [search, q, latest]);

  const shown = search === null ? NOTHING : answered;
  const loading = shown.search !== search;
  const { items, nextCursor, loadingMore, failure } = loading ? { ...NOTHING, items: shown.items } : shown;

  function loadMore() {
    if (nextCursor === null || loadingMore) {
      return;
    }
    const asking = { ...answered, loadingMore: true, failure: null };
    const settle = (outcome: Partial<Answered<Item>>) =>
      setAnswered((current) => (current === asking ? { ...asking, ...outcome, loadingMore: false } : current));
    setAnswered(asking);
    const known = new Set(items.map(keyOf));
    fetchPage({ ...pageRequest(q), cursor: nextCursor }).then(
      (page) => settle({ ...page, items: [...items, ...page.items.filter((item) => !known.has(keyOf(item)))] }),
      (failure) => settle({ failure: toFailure(failure, fallbacks.more) }),
    );
  }

  return {
    items,
    nextCursor,
    loading,
    loadingMore,
    error: failure?.message ?? null,
    errorCode: failure?.code ?? null,
    /** The text has changed and the search for it has not started yet. */
    pending: typed !== q,
    hasQuery: q !== "",
    loadMore,
    reload: () => setReloads((count) => count + 1),
  };
}

const pageRequest = (q: string): PageRequest => ({ ...(q && { q }), pageSize: SEARCH_PAGE_SIZE });
