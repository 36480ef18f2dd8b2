import type { Task } from "@shared/productivity/tasks";
import { readScopedStorageItem, removeScopedStorageItem, writeScopedStorageItem } from "../../data/scoped-storage";
import { sortTasksByPosition } from "../model/sorting";

const STORAGE_KEY = "tarnivex.tasks.unfinishedOrders";

/** The order that a drag asked for. It is stored on this device until all positions are written. */
export interface WantedOrder {
  /** A team's id or a life context. */
  list: string;
  ids: readonly string[];
  movedIds: readonly string[];
}

const toLine = ({ list, movedIds, ids }: WantedOrder) => [list, movedIds.join(), ids.join()].join(" ");
const readLines = (userId: string) => readScopedStorageItem(STORAGE_KEY, userId)?.split("\n") ?? [];

export const isSameOrder = (one: WantedOrder, other: WantedOrder): boolean => toLine(one) === toLine(other);

/** The oldest one comes first. */
export const readUnfinishedOrders = (userId: string): WantedOrder[] =>
  readLines(userId).map((line) => {
    const [list = "", movedIds = "", ids = ""] = line.split(" ");
    return { list, movedIds: movedIds.split(","), ids: ids.split(",") };
  });

export function keepUnfinishedOrder(userId: string, order: WantedOrder): void {
  writeScopedStorageItem(STORAGE_KEY, [...readLines(userId), toLine(order)].join("\n"), userId);
}

export function forgetUnfinishedOrder(userId: string, order: WantedOrder): void {
  const lines = readLines(userId);
  const index = lines.indexOf(toLine(order));
  const others = lines.filter((_, at) => at !== index);
  if (others.length > 0) {
    writeScopedStorageItem(STORAGE_KEY, others.join("\n"), userId);
  } else {
    removeScopedStorageItem(STORAGE_KEY, userId);
  }
}

/** Repeats the move on the current list, so that changes to the order made elsewhere are kept. */
export function repeatMove({ ids, movedIds }: WantedOrder, tasks: readonly Task[]): string[] {
  const [wanted, moved] = [new Set(ids), new Set(movedIds)];
  const standing = sortTasksByPosition(tasks.filter(({ id }) => wanted.has(id))).map(({ id }) => id);
  const others = standing.filter((id) => !moved.has(id));
  const isThere = new Set(standing);
  const left = ids.filter((id) => isThere.has(id));
  const above = left[left.findIndex((id) => moved.has(id)) - 1];
  return others.toSpliced(above ? others.indexOf(above) + 1 : 0, 0, ...left.filter((id) => moved.has(id)));
}
