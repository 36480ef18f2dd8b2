import type { GlobalSearchResult } from "@shared/productivity/global-search";
import { useEffect, useState } from "react";
import { MOTION_FAST_MS } from "../../base/motion";
import { noteRateLimitedFromError } from "../../base/rate-limit";
import { useDebouncedValue } from "../../base/use-debounced-value";
import { useLifeContext } from "../../data/life-context";

const MIN_QUERY_LENGTH = 2;
/** The longest text that the service accepts. */
const MAX_QUERY_LENGTH = 200;
const SEARCH_LIMIT = 3;
const NO_HITS: readonly GlobalSearchResult[] = [];

/** Results of the service, once typing has paused. After an error, the palette only shows local results. */
export function useGlobalSearch(query: string): readonly GlobalSearchResult[] {
  const q = useDebouncedValue(query.trim(), MOTION_FAST_MS);
  const { context: lifeContext } = useLifeContext();
  const [hits, setHits] = useState(NO_HITS);

  useEffect(() => {
    if (q.length < MIN_QUERY_LENGTH || q.length > MAX_QUERY_LENGTH) {
      setHits(NO_HITS);
      return;
    }
    let isLatest = true;
    window.search.globalSearch({ q, lifeContext, limit: SEARCH_LIMIT }).then(
      ({ results }) => isLatest && setHits(results),
      (failure) => {
        if (isLatest) {
          noteRateLimitedFromError(failure);
          setHits(NO_HITS);
        }
      },
    );
    return () => {
      isLatest = false;
    };
  }, [q, lifeContext]);

  return hits;
}
