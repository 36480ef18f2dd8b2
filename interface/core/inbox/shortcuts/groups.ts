import { filterByQuery } from "../../../kit/fields/list-search";
import type { ShortcutBinding } from "./context";

interface ShortcutGroup {
  label: string;
  bindings: ShortcutBinding[];
}

/** The shortcuts whose label contains the query, grouped in their original order. */
export function groupShortcutBindings(bindings: readonly ShortcutBinding[], query: string): ShortcutGroup[] {
  const rows = filterByQuery(bindings, query, ({ label }) => [label]);
  const labels = new Set(rows.map(({ group }) => group));
  return [...labels].map((label) => ({ label, bindings: rows.filter(({ group }) => group === label) }));
}
