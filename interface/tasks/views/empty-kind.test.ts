import { expect, it } from "vitest";
import { resolveTasksViewEmptyKind } from "./empty-kind";

const NO_FILTERS = { filterSearch: "", filterCat: "all", filterPriority: "all", filterTags: [], filterProjectId: null };

it.each([
  [3, 1, { filterSearch: "bank" }, null],
  [3, 0, { filterSearch: "bank" }, "filtered"],
  [3, 0, { filterSearch: "  " }, null],
  [0, 0, { filterPriority: "high" }, "first-use"],
  // The service applies these two filters. So an empty store doesn't mean that there are no tasks.
  [0, 0, { filterCat: "health" }, "filtered"],
  [0, 0, { filterProjectId: "cabin" }, "filtered"],
  [0, 0, { filterProjectId: "cabin", lockedProjectId: "cabin" }, "first-use"],
  [3, 0, { filterTaskIds: new Set<string>() }, "filtered"],
])("%i tasks, %i visible, under %j: %s", (totalTaskCount, visibleTaskCount, filters, kind) => {
  const input = { totalTaskCount, visibleTaskCount, filters: { ...NO_FILTERS, ...filters } };
  expect(resolveTasksViewEmptyKind(input)).toBe(kind);
});
