import { randomBytes } from "node:crypto";

let last = 0;
let dated = 0;

const hex = (value: number, digits: number) => value.toString(16).padStart(digits, "0");

function writeId(ms: number, count: number, rest: string): string {
  const time = hex(ms, 12);
  return `${time.slice(0, 8)}-${time.slice(8)}-7${hex(count, 3)}-a${rest.slice(0, 3)}-${rest.slice(3, 15)}`;
}

/** UUIDs of version 7 that only ever grow, so that a list ordered by them can go on after any of them. */
export function newId(): string {
  // 4096 ids fit into a millisecond; the counter runs on into the next one.
  last = Math.max(last + 1, Date.now() * 4096);
  return writeId(Math.floor(last / 4096), last % 4096, randomBytes(8).toString("hex"));
}

/** The id of a record that was made at another moment. Ids of one moment grow in the order they are asked for. */
export function idAt(moment: string): string {
  dated += 1;
  return writeId(Date.parse(moment), 0, hex(dated, 7) + randomBytes(4).toString("hex"));
}

/** When the record was made. */
export const momentOf = (id: string): string =>
  new Date(Number.parseInt(id.replace("-", "").slice(0, 12), 16)).toISOString();

/** The items of a list bring ids of their own or get them here. */
export const withIds = <Item extends { order: number; id?: string | undefined }>(items: readonly Item[] = []) =>
  items.map((item) => ({ ...item, id: item.id ?? newId() }));
