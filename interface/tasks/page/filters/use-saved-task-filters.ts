import type { LifeContext } from "@shared/common/life-context";
import type { SavedFilter, SavedFilterSpec } from "@shared/productivity/saved-filters";
import { useEffect, useState } from "react";
import { noteRateLimitedFromError } from "../../../app/rate-limit";

const byName = (a: SavedFilter, b: SavedFilter) => a.name.localeCompare(b.name);

/** The presets of one workspace. Where they can't be loaded there are none, and nothing is said. */
export function useSavedTaskFilters(lifeContext: LifeContext) {
  const [known, setKnown] = useState<readonly SavedFilter[]>([]);

  useEffect(() => {
    let current = true;
    setKnown([]);
    window.savedFilters.list(lifeContext).then(({ filters }) => {
      if (current) {
        // One that was saved while the list was on its way may be missing from it.
        setKnown((saved) => [...filters, ...saved.filter(({ id }) => !filters.some((filter) => filter.id === id))]);
      }
    }, noteRateLimitedFromError);
    return () => {
      current = false;
    };
  }, [lifeContext]);

  return {
    filters: known.filter((filter) => filter.lifeContext === lifeContext),
    async save(name: string, spec: SavedFilterSpec) {
      const created = await window.savedFilters.create({ lifeContext, name, spec });
      setKnown((before) => [...before.filter(({ id }) => id !== created.id), created].sort(byName));
    },
    async remove(id: string) {
      await window.savedFilters.delete(id);
      setKnown((before) => before.filter((filter) => filter.id !== id));
    },
  };
}
