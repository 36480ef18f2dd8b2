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
