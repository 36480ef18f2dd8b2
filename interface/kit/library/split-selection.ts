import { useState } from "react";
import { useSearchParams } from "react-router";

export const resolveLibrarySplitSelection = (
  itemIds: readonly string[],
  current: string | null,
  requested: string | null,
): string | null => [current, requested].find((id) => id !== null && itemIds.includes(id)) ?? itemIds[0] ?? null;

/**
 * Keeps one item selected. The address can select an item through `param`, but selecting one doesn't change the
 * address.
 */
export function useLibrarySplitSelection<Item extends { id: string }>(items: readonly Item[], param: string) {
  const [params] = useSearchParams();
  const requested = params.get(param);
  const [held, setHeld] = useState<Record<"id" | "requested", string | null>>({ id: null, requested });
  const selectedId = resolveLibrarySplitSelection(
    items.map(({ id }) => id),
    held.requested === requested ? held.id : null,
    requested,
  );
  if (selectedId !== held.id || requested !== held.requested) {
    setHeld({ id: selectedId, requested });
  }
  return {
    selectedId,
    selected: items.find(({ id }) => id === selectedId),
    setSelectedId: (id: string) => setHeld({ id, requested }),
  };
}
