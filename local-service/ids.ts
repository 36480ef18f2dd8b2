import { randomBytes } from "node:crypto";

let last = 0;

/** UUIDs of version 7 that only ever grow, so that a list ordered by them can go on after any of them. */
export function newId(): string {
  // 4096 ids fit into a millisecond; the counter runs on into the next one.
  last = Math.max(last + 1, Date.now() * 4096);
  const time = Math.floor(last / 4096)
    .toString(16)
    .padStart(12, "0");
  const count = (last % 4096).toString(16).padStart(3, "0");
  const rest = randomBytes(8).toString("hex");
  return `${time.slice(0, 8)}-${time.slice(8)}-7${count}-a${rest.slice(1, 4)}-${rest.slice(4)}`;
}

/** The items of a list bring ids of their own or get them here. */
export const withIds = <Item extends { order: number; id?: string | undefined }>(items: readonly Item[] = []) =>
  items.map((item) => ({ ...item, id: item.id ?? newId() }));
