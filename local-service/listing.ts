import type { ErrorCode } from "@shared/errors/codes";
import { refuse } from "./refusal";

export interface ListQuery {
  q?: string | undefined;
  limit?: number | undefined;
  /** The last record of the page before. */
  cursor?: string | undefined;
  archived?: boolean | undefined;
  includeArchived?: boolean | undefined;
  /** Lists go from old to new otherwise. */
  newestFirst?: boolean | undefined;
  /** Any other names a field of the record and the value that it must have. */
  [field: string]: unknown;
}

const TEXT_FIELDS = ["title", "name", "description", "content"];

/** Refuses to leave out a filter that it doesn't know: the list would be wrong without a word. */
export function pageOf<Rec extends { id: string; archivedAt?: string | null | undefined }>(
  records: readonly Rec[],
  fields: object,
  { q = "", limit, cursor, archived = false, includeArchived = false, newestFirst = false, ...wanted }: ListQuery,
): { items: Rec[]; nextCursor?: string } {
  const unknown = Object.keys(wanted).find((name) => !(name in fields));
  if (unknown) {
    throw new Error(`No record has the field "${unknown}" to be listed by: filter by it in the domain`);
  }
  const text = q.toLowerCase();
  const filters = Object.entries(wanted).filter(([, value]) => value !== undefined);
  const isAfter = (id: string, other: string) => (newestFirst ? id < other : id > other);
  const found = records
    .filter(
      (record) =>
        (!cursor || isAfter(record.id, cursor)) &&
        (includeArchived || Boolean(record.archivedAt) === archived) &&
        filters.every(([name, value]) => Reflect.get(record, name) === value) &&
        (!text ||
          TEXT_FIELDS.some((name) =>
            String(Reflect.get(record, name) ?? "")
              .toLowerCase()
              .includes(text),
          )),
    )
    .sort((one, other) => (isAfter(one.id, other.id) ? 1 : -1));
  const items = found.slice(0, limit);
  const last = items.at(-1);
  return last && items.length < found.length ? { items, nextCursor: last.id } : { items };
}

/** A list without one of its items, which has to be there. */
export function without<Item extends { id: string }>(items: readonly Item[], id: string, missing: ErrorCode): Item[] {
  const others = items.filter((item) => item.id !== id);
  return others.length < items.length ? others : refuse(404, missing);
}

/** Set or cleared as a change says; untouched by one that says nothing of the archive. */
export const archivedAt = (archived: boolean | undefined) =>
  archived === undefined ? {} : { archivedAt: archived ? new Date().toISOString() : null };

/** After the last one. The list's length would collide after a delete. */
export const nextPosition = (items: readonly { position: number }[]): number =>
  items.reduce((next, { position }) => Math.max(next, position + 1), 0);
