import type { LifeContext } from "@shared/common/life-context";
import type { SavedFilter, SavedFilterSpec } from "@shared/productivity/saved-filters";
import { createAccountCache } from "../../../data/client-caches";
import { getScopedStorageUserId } from "../../../data/scoped-storage";
import { useStaleResource } from "../../../data/use-stale-resource";

type Filters = readonly SavedFilter[];

const NO_FILTERS: Filters = [];
const cache = createAccountCache<Filters>();

const byName = (a: SavedFilter, b: SavedFilter) => a.name.localeCompare(b.name);

/** The saved filters of a workspace. Empty if they can't be loaded. */
export function useSavedTaskFilters(lifeContext: LifeContext) {
  const { data: filters, refresh } = useStaleResource({
    cache,
    key: lifeContext,
    initial: NO_FILTERS,
    fetcher: async () => (await window.savedFilters.list(lifeContext)).filters,
  });

  async function write<Answer>(request: Promise<Answer>, change: (before: Filters, answer: Answer) => Filters) {
    const userId = getScopedStorageUserId();
    const answer = await request;
    // Wait for a running load, because its answer may be older than the change.
    await cache.inFlight.get(lifeContext)?.answer.catch(() => {});
    if (userId === getScopedStorageUserId()) {
      cache.set(lifeContext, change(cache.get(lifeContext)?.value ?? filters, answer));
      await refresh();
    }
  }

  return {
    filters,
    save: (name: string, spec: SavedFilterSpec) =>
      write(window.savedFilters.create({ lifeContext, name, spec }), (before, created) =>
        [...before.filter(({ id }) => id !== created.id), created].sort(byName),
      ),
    remove: (id: string) =>
      write(window.savedFilters.delete(id), (before) => before.filter((filter) => filter.id !== id)),
  };
}
