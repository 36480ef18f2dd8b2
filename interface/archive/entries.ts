/*
 * Turns the raw answers of the archive sources into what the page lists. Each entry's age in whole
 * days decides whether it still counts down or has expired, and the merge splits the entries by
 * that rule. Filtering by tab and search text is a separate, later step on the merged list.
 */
import { DAY_MS } from "@shared/common/durations";
import { filterByQuery } from "../kit/fields/list-search";
import type { ArchiveKind, ArchiveTab } from "./kinds";

export const ARCHIVE_RETENTION_DAYS = 30;

export interface ArchiveEntry {
  id: string;
  kind: ArchiveKind;
  title: string;
  /** The time from which the days until deletion are counted. */
  archivedAt: string;
}

/**
 * With the kind in the key, records of different kinds can't collide in a set or map, even if
 * their ids are equal.
 */
export const archiveEntryKey = ({ kind, id }: ArchiveEntry): string => `${kind}:${id}`;

export function daysUntilArchiveDeletion(archivedAt: string, now = Date.now()): number {
  // `|| 0` turns the NaN of an unreadable date into 0, so such an entry keeps the full 30 days and
  // doesn't expire.
  const elapsed = Math.floor((now - Date.parse(archivedAt)) / DAY_MS) || 0;
  return Math.max(0, ARCHIVE_RETENTION_DAYS - elapsed);
}

export const isArchiveRetentionExpired = (archivedAt: string, now = Date.now()): boolean =>
  daysUntilArchiveDeletion(archivedAt, now) === 0;

export interface ArchiveLoad {
  /** The newest comes first. */
  entries: readonly ArchiveEntry[];
  /**
   * These have no days left. They keep the order in which the sources gave them.
   */
  expired: readonly ArchiveEntry[];
  /**
   * True if at least one kind could not be loaded. The entries of the other kinds are still
   * included.
   */
  hasFailed: boolean;
}

const sortArchiveEntries = (entries: readonly ArchiveEntry[]) =>
  entries.toSorted((a, b) => Date.parse(b.archivedAt) - Date.parse(a.archivedAt));

export function mergeArchiveLoadResults(
  results: readonly PromiseSettledResult<readonly ArchiveEntry[]>[],
  now = Date.now(),
): ArchiveLoad {
  const all = results.flatMap((result) => (result.status === "fulfilled" ? result.value : []));
  // Both filters use the same `now`, so an entry can't land in both lists or in neither.
  const isExpired = ({ archivedAt }: ArchiveEntry) => isArchiveRetentionExpired(archivedAt, now);
  return {
    entries: sortArchiveEntries(all.filter((entry) => !isExpired(entry))),
    expired: all.filter(isExpired),
    hasFailed: results.some(({ status }) => status === "rejected"),
  };
}

export const filterArchiveEntries = (entries: readonly ArchiveEntry[], tab: ArchiveTab, query = ""): ArchiveEntry[] =>
  filterByQuery(
    entries.filter(({ kind }) => tab === "all" || kind === tab),
    query,
    ({ title }) => [title],
  );
