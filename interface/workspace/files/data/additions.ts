import { msg } from "@shared/i18n/msg";
import { t } from "../../../base/i18n";

/** Separates the new items from those that already exist or were selected twice. */
export function leaveOutDuplicates<Item>(
  chosen: readonly Item[],
  held: readonly string[],
  keyOf: (item: Item) => string,
): { fresh: Item[]; duplicates: Item[] } {
  const known = new Set(held);
  const fresh: Item[] = [];
  const duplicates: Item[] = [];
  for (const item of chosen) {
    const key = keyOf(item);
    (known.has(key) ? duplicates : fresh).push(item);
    known.add(key);
  }
  return { fresh, duplicates };
}

export interface Additions {
  added: number;
  /** The names of the items that already exist. */
  duplicates: readonly string[];
}

const uploadTexts = (count: number) => ({
  all: count === 1 ? t("File uploaded") : t("{{count}} files uploaded", { count }),
  some: msg("Uploaded {{files}}. Skipped {{duplicates}}."),
  known: msg("{{name}} is already in the team library"),
  allKnown: msg("{{count}} files are already in the team library"),
});

const linkTexts = (count: number, provider: string) => ({
  all:
    count === 1
      ? t("{{provider}} file linked", { provider })
      : t("{{count}} {{provider}} files linked", { count, provider }),
  some: msg("Linked {{files}}. Skipped {{duplicates}}."),
  known: msg("{{name}} is already linked from {{provider}}"),
  allKnown: msg("{{count}} files are already linked from {{provider}}"),
});

/** The message after an upload or after linking files. Null if there is nothing to say. */
export function describeAdditions(
  { added, duplicates }: Additions,
  provider?: string,
): { tone: "success" | "info"; message: string } | null {
  const { length: skipped } = duplicates;
  const texts = provider ? linkTexts(added, provider) : uploadTexts(added);
  if (added === 0) {
    const [name] = duplicates;
    const message =
      skipped === 1 ? t(texts.known, { name, provider }) : t(texts.allKnown, { count: skipped, provider });
    return skipped === 0 ? null : { tone: "info", message };
  }
  const withSkipped = () =>
    t(texts.some, {
      files: added === 1 ? t("1 file") : t("{{count}} files", { count: added }),
      duplicates: skipped === 1 ? t("1 duplicate") : t("{{count}} duplicates", { count: skipped }),
    });
  return { tone: "success", message: skipped === 0 ? texts.all : withSkipped() };
}
