import { randomBytes } from "node:crypto";

let last = 0;
let dated = 0;

const hex = (value: number, digits: number) => value.toString(16).padStart(digits, "0");

function writeId(ms: number, count: number, rest: string): string {
  const time = hex(ms, 12);
  return `${time.slice(0, 8)}-${time.slice(8)}-7${hex(count, 3)}-a${rest.slice(0, 3)}-${rest.slice(3, 15)}`;
}

/** Creates a UUID of version 7. Each is greater than the one before, so that lists can be sorted by id. */
export function newId(): string {
  // There are 4096 ids for each millisecond. If those are used up, the counter continues with the next millisecond's.
  last = Math.max(last + 1, Date.now() * 4096);
  return writeId(Math.floor(last / 4096), last % 4096, randomBytes(8).toString("hex"));
}

/** Creates an id for a record with an earlier time. Ids for the same time increase in the order of the calls. */
export function idAt(moment: string): string {
  dated += 1;
  return writeId(Date.parse(moment), 0, hex(dated, 7) + randomBytes(4).toString("hex"));
}

/** Returns the time when a record was created, which its id contains. */
export const momentOf = (id: string): string =>
  new Date(Number.parseInt(id.replace("-", "").slice(0, 12), 16)).toISOString();

/** Adds ids to the items that have none. */
export const withIds = <Item extends { order: number; id?: string | undefined }>(items: readonly Item[] = []) =>
  items.map((item) => ({ ...item, id: item.id ?? newId() }));
