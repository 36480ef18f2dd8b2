import { t } from "../../base/i18n";
import { conflictCountLabel } from "../summaries";
import type { ImportResult, SyncResult, SyncTool } from "./tool";

const NAMED_CATEGORIES = 5;

/** Null if every category was found. */
export function unmatchedCategoriesMessage(names: readonly string[]): string | null {
  const more = names.length - NAMED_CATEGORIES;
  return names.length === 0
    ? null
    : t("No Tarnivex category named {{names}}{{more}}. Those tasks import without a category.", {
        names: names.slice(0, NAMED_CATEGORIES).join(", "),
        more: more > 0 ? t(" and {{count}} more", { count: more }) : "",
      });
}

export function importResultMessage({ texts }: SyncTool, { importedCount, skippedCount }: ImportResult): string {
  if (importedCount === 0) {
    return skippedCount > 0 ? t(texts.allThere, { count: skippedCount }) : t("Nothing to import.");
  }
  const imported = importedCount === 1 ? t(texts.importedOne) : t(texts.imported, { count: importedCount });
  return skippedCount > 0
    ? t("{{imported}} Skipped {{skipped}} that were already there.", { imported, skipped: skippedCount })
    : imported;
}

export function syncResultMessage({ texts }: SyncTool, result: SyncResult): string {
  const { created, updated, archived, conflicts, truncated } = result;
  const parts = [
    created > 0 && t("{{count}} new", { count: created }),
    updated > 0 && t("{{count}} updated", { count: updated }),
    archived > 0 && t("{{count}} archived", { count: archived }),
    conflicts > 0 && conflictCountLabel(conflicts),
  ].filter(Boolean);
  if (parts.length === 0) {
    return t("Already up to date");
  }
  const synced = t("Synced: {{parts}}", { parts: parts.join(", ") });
  return truncated ? `${synced}. ${t(texts.restTonight)}` : synced;
}
