import { useSyncExternalStore } from "react";
import { createBus } from "../base/bus";
import { readStoredText, removeStoredText, writeStoredText } from "../base/stored-text";

let activeUserId: string | null = null;

/** Follows the session, so that no account reads what another left on this device. */
export function setScopedStorageUserId(userId: string | null): void {
  activeUserId = userId;
}

export const getScopedStorageUserId = (): string | null => activeUserId;

export const scopedStorageKey = (baseKey: string, userId?: string | null): string =>
  userId ? `${baseKey}:user:${userId}` : baseKey;

export const readScopedStorageItem = (baseKey: string, userId = activeUserId): string | null =>
  readStoredText(scopedStorageKey(baseKey, userId));

export const writeScopedStorageItem = (baseKey: string, value: string, userId = activeUserId): void =>
  writeStoredText(scopedStorageKey(baseKey, userId), value);

export const removeScopedStorageItem = (baseKey: string, userId = activeUserId): void =>
  removeStoredText(scopedStorageKey(baseKey, userId));

/** A choice that is stored per user and that every reader follows at once. */
export function createScopedPreference<Value>(
  baseKey: string,
  parse: (stored: string | null) => Value,
  serialize: (value: Value) => string = JSON.stringify,
) {
  const { subscribe, notify } = createBus();
  let last: { userId: string | null; stored: string | null; value: Value } | undefined;

  /** The same value until the stored text changes. */
  function read(): Value {
    const stored = readScopedStorageItem(baseKey);
    if (last?.stored !== stored || last.userId !== activeUserId) {
      last = { userId: activeUserId, stored, value: parse(stored) };
    }
    return last.value;
  }

  function write(value: Value): void {
    const text = serialize(value);
    writeScopedStorageItem(baseKey, text);
    // Where the storage refused it, the choice still holds until the page is loaded again.
    last = { userId: activeUserId, stored: readScopedStorageItem(baseKey), value: parse(text) };
    notify();
  }

  return { read, write, useValue: (): Value => useSyncExternalStore(subscribe, read) };
}
