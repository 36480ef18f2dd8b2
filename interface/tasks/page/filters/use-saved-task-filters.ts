import type { LifeContext } from "@shared/common/life-context";
import type { SavedFilter, SavedFilterSpec } from "@shared/productivity/saved-filters";
import { makeOnce } from "../../../data/lost-answers";
import { createResource, useResource } from "../../../data/resource";

/** The saved filters of each workspace. */
const savedFilters = createResource<LifeContext, readonly SavedFilter[]>({
  keyOf: String,
  initial: [],
  read: async (lifeContext) => (await window.savedFilters.list(lifeContext)).filters,
});

const byName = (a: SavedFilter, b: SavedFilter) => a.name.localeCompare(b.name);

/** The saved filters of a workspace. Empty if they can't be loaded. */
export function useSavedTaskFilters(lifeContext: LifeContext) {
  return {
    filters: useResource(savedFilters, lifeContext).data,
    save: (name: string, spec: SavedFilterSpec) =>
      savedFilters.write({
        only: lifeContext,
        send: () =>
          makeOnce({
            key: JSON.stringify(["filter", lifeContext, name, spec]),
            known: savedFilters.peek(lifeContext) ?? [],
            send: () => window.savedFilters.create({ lifeContext, name, spec }),
            findMade: async (isNew) =>
              (await window.savedFilters.list(lifeContext)).filters.find((made) => made.name === name && isNew(made)),
          }),
        commit: (filters, created) => [...filters.filter(({ id }) => id !== created.id), created].sort(byName),
      }),
    remove: (id: string) =>
      savedFilters.write({
        only: lifeContext,
        send: () => window.savedFilters.delete(id),
        commit: (filters) => filters.filter((filter) => filter.id !== id),
      }),
  };
}
