import { useSyncExternalStore } from "react";
import { createBus } from "../base/bus";
import { readStoredText, removeStoredText, writeStoredText } from "../base/stored-text";

let activeUserId: string | null = null;

/** Sets whose stored values are read and written. Called on every change of the session. */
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

/** A setting that is stored on this device for each user. All its readers are drawn again when it changes. */
export function createScopedPreference<Value>(
  baseKey: string,
  parse: (stored: string | null) => Value,
  serialize: (value: Value) => string = JSON.stringify,
) {
  const { subscribe, notify } = createBus();
  let last: { userId: string | null; stored: string | null; value: Value } | undefined;

  /** Returns the same object until the stored text changes. */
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
    // If the storage is full or blocked, the setting still lasts until the page is reloaded.
    last = { userId: activeUserId, stored: readScopedStorageItem(baseKey), value: parse(text) };
    notify();
  }

  return { read, write, useValue: (): Value => useSyncExternalStore(subscribe, read) };
}
