import { createClientId } from "@shared/productivity/client-id";
import { registerClearableCache } from "../../data/client-caches";

export const TEMP_TASK_ID_PREFIX = "temp-";

const CANONICAL_UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-8][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i;

export const isPersistedTaskId = (id: string): boolean => CANONICAL_UUID.test(id);
export const createTempTaskId = (): string => TEMP_TASK_ID_PREFIX + createClientId();

const storedIds = new Map<string, string>();
const tempIds = new Map<string, string>();
registerClearableCache(() => {
  storedIds.clear();
  tempIds.clear();
});

/** Writes that were begun with the temporary id are then sent with the real one. */
export function noteStoredTaskId(tempId: string, id: string): void {
  storedIds.set(tempId, id);
  tempIds.set(id, tempId);
}

export const resolveTaskId = (id: string): string => storedIds.get(id) ?? id;

/** A React key that stays the same when the temporary id is replaced, so that fields in use are not remounted. */
export const steadyTaskKey = (id: string): string => tempIds.get(id) ?? id;
