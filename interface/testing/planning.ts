/*
 * Imitates the service for planning preferences with one stored object behind two mocks, which
 * answer with clones.
 */
import { DEFAULT_PLANNING_PREFS, type PlanningPrefs } from "@shared/productivity/planning-prefs";
import { vi } from "vitest";

/** A service's planning preferences. `api` contains the bridge's mocks, `stored` what is stored. */
export function createFakePlanning(initial: Partial<PlanningPrefs> = {}) {
  // Cloned because patches write into nested objects, which would otherwise be those of the shared
  // defaults.
  const stored = structuredClone({ ...DEFAULT_PLANNING_PREFS, ...initial });
  type Api = typeof window.planningPrefs;
  const api = {
    get: vi.fn<Api["get"]>(async () => structuredClone(stored)),
    patch: vi.fn<Api["patch"]>(async ({ reflections, monthlyPlans = {}, ...fields }) => {
      Object.assign(stored, fields);
      Object.assign(stored.reflections, reflections);
      // Plans merge field by field, so a month keeps what the patch omits.
      for (const [month, plan] of Object.entries(monthlyPlans)) {
        stored.monthlyPlans[month] = { ...stored.monthlyPlans[month], ...plan };
      }
      return structuredClone(stored);
    }),
  };
  return { stored, api };
}
