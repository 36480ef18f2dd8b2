/*
 * Builds the archive's texts from entries, counts and dates, translating at the moment of the call
 * so that they follow the current language. Two rules run through it: a single entry is described
 * on its own, and a group is named after its kind only if all its entries share one. Toasts and
 * the delete dialog build on the same counting function, so they word a group alike.
 */
import { countNouns } from "../base/count-nouns";
import { t } from "../base/i18n";
import { inSentence } from "../base/in-sentence";
import { shortDay } from "../kit/dates/names";
import { ARCHIVE_RETENTION_DAYS, type ArchiveEntry, daysUntilArchiveDeletion } from "./entries";
import { ARCHIVE_KIND_LOOKS, type ArchiveKind, type ArchiveTab } from "./kinds";

/**
 * The limit is included: 7 days left already warn, 8 don't.
 */
const ARCHIVE_DELETION_WARN_DAYS = 7;

export const formatArchivedOn = (iso: string, now = Date.now()): string => shortDay(new Date(iso), new Date(now));

/**
 * Half a day before the end, 29 whole days have passed and the text is "1 day". "Today" appears
 * only once no days are left, so it also covers entries that are long overdue.
 */
export function formatDeletedIn(iso: string, now = Date.now()): { text: string; warns: boolean } {
  const days = daysUntilArchiveDeletion(iso, now);
  return {
    text: days === 0 ? t("Today") : days === 1 ? t("1 day") : t("{{count}} days", { count: days }),
    warns: days <= ARCHIVE_DELETION_WARN_DAYS,
  };
}

export const archiveKindLabel = (kind: ArchiveKind): string => t(ARCHIVE_KIND_LOOKS[kind].singular);

export const itemNoun = (count: number): string => (count === 1 ? t("item") : t("items"));

/**
 * Two goals give "2 goals", and a goal with a task gives "2 items". An empty list has no first
 * kind and is counted as items too.
 */
export function formatArchiveCount(entries: readonly ArchiveEntry[]): string {
  const { length } = entries;
  const kind = entries[0]?.kind;
  return kind && entries.every((entry) => entry.kind === kind)
    ? countNouns(length, inSentence(t(ARCHIVE_KIND_LOOKS[kind][length === 1 ? "singular" : "plural"])))
    : countNouns(length, itemNoun(length));
}

const theOnly = (targets: readonly ArchiveEntry[]) => (targets.length === 1 ? targets[0] : undefined);

/**
 * A single target gives just its kind, as in "Task restored". Two give a count, as in "2 tasks
 * restored".
 */
export function describeTargets(targets: readonly ArchiveEntry[]): string {
  const only = theOnly(targets);
  return only ? archiveKindLabel(only.kind) : formatArchiveCount(targets);
}

/**
 * The title of the record is shown only when there is one target. For more, the count has to tell
 * the user how much will go.
 */
export function deleteConfirmCopy(targets: readonly ArchiveEntry[]): { title: string; message: string } {
  const only = theOnly(targets);
  return only
    ? {
        title: t('Delete "{{title}}"?', { title: only.title }),
        message: t("It will be permanently deleted. This can't be undone."),
      }
    : {
        title: t("Delete {{what}}?", { what: formatArchiveCount(targets) }),
        message: t("They will be permanently deleted. This can't be undone."),
      };
}

/**
 * The two forms are complete sentences, because the verb changes together with the noun.
 */
export const formatExpiredBannerMessage = (expiredCount: number): string =>
  t(
    expiredCount === 1
      ? "{{expiredCount}} archived item is past {{days}} days and can be permanently removed."
      : "{{expiredCount}} archived items are past {{days}} days and can be permanently removed.",
    { expiredCount, days: ARCHIVE_RETENTION_DAYS },
  );

interface EmptyCopy {
  title: string;
  hint: string;
  /**
   * Left out for the "all" tab, which has no single page to lead to.
   */
  action?: { label: string; to: string };
}

export function resolveArchiveEmptyCopy(tab: ArchiveTab): EmptyCopy {
  if (tab === "all") {
    return {
      title: t("Nothing archived"),
      hint: t(
        "Archived tasks, projects, goals, habits, and routines stay here for {{days}} days before they're deleted.",
        { days: ARCHIVE_RETENTION_DAYS },
      ),
    };
  }
  // The plural is put in its mid-sentence form for the title, while the button label keeps it as
  // it is stored.
  const { plural, emptyHint, href } = ARCHIVE_KIND_LOOKS[tab];
  return {
    title: t("No archived {{plural}}", { plural: inSentence(t(plural)) }),
    hint: t(emptyHint),
    action: { label: t("Go to {{plural}}", { plural: t(plural) }), to: href },
  };
}
