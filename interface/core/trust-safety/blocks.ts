import type { UserBlock } from "@shared/support/blocks";
import { createResource } from "../../data/resource";
import { CACHE_MAX_AGE_MS } from "../../data/stale-cache";

export const OWN_BLOCKS = "own";

/** The people whom the user has blocked. Never fresh, so that each reload asks the service. */
export const ownBlocks = createResource<typeof OWN_BLOCKS, readonly UserBlock[]>({
  keyOf: String,
  initial: [],
  read: async () => (await window.trustSafety.listBlocks()).blocks,
  ages: { staleMs: 0, maxAgeMs: CACHE_MAX_AGE_MS },
});
