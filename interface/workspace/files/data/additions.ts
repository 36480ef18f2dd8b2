import { counted } from "@shared/common/counted";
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

const uploadTexts = (added: number) => ({
  verb: "Uploaded",
  place: "in the team library",
  all: added === 1 ? t("File uploaded") : `${added} files uploaded`,
});

const linkTexts = (added: number, provider: string) => ({
  verb: "Linked",
  place: `linked from ${provider}`,
  all: added === 1 ? `${provider} file linked` : `${added} ${provider} files linked`,
});

/** The message after an upload or after linking files. Null if there is nothing to say. */
export function describeAdditions(
  { added, duplicates }: Additions,
  provider?: string,
): { tone: "success" | "info"; message: string } | null {
  const { length: skipped } = duplicates;
  const { verb, place, all } = provider ? linkTexts(added, provider) : uploadTexts(added);
  if (added === 0) {
    const subject = skipped === 1 ? `${duplicates[0]} is` : `${skipped} files are`;
    return skipped === 0 ? null : { tone: "info", message: `${subject} already ${place}` };
  }
  const withSkipped = `${verb} ${counted(added, "file")}. Skipped ${counted(skipped, "duplicate")}.`;
  return { tone: "success", message: skipped === 0 ? all : withSkipped };
}
