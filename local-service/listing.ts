import type { ErrorCode } from "@shared/errors/codes";
import { refuse } from "./refusal";

export interface ListQuery {
  q?: string | undefined;
  limit?: number | undefined;
  /** The id of the last record on the page before. */
  cursor?: string | undefined;
  archived?: boolean | undefined;
  includeArchived?: boolean | undefined;
  /** Without this, the oldest record is first. */
  newestFirst?: boolean | undefined;
  /** Other names are fields of the record, with the value that they must have. */
  [field: string]: unknown;
}

const TEXT_FIELDS = ["title", "name", "description", "content"];

/** Returns one page of a list. Throws if a filter is unknown, because ignoring it would return a wrong list. */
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

/** Returns the list without an item. Throws if the item doesn't exist. */
export function without<Item extends { id: string }>(items: readonly Item[], id: string, missing: ErrorCode): Item[] {
  const others = items.filter((item) => item.id !== id);
  return others.length < items.length ? others : refuse(404, missing);
}

/** Returns the new `archivedAt`, or nothing if the request doesn't change whether the record is archived. */
export const archivedAt = (archived: boolean | undefined) =>
  archived === undefined ? {} : { archivedAt: archived ? new Date().toISOString() : null };

/** Returns the position after the last item. The number of items would be wrong, because a deleted one leaves a gap. */
export const nextPosition = (items: readonly { position: number }[]): number =>
  items.reduce((next, { position }) => Math.max(next, position + 1), 0);
