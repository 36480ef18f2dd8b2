import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { useState } from "react";
import { resolveErrorMessage } from "../../../base/error-messages";
import { useDebouncedValue } from "../../../base/use-debounced-value";
import { createAccountCache } from "../../../data/client-caches";
import { useStaleResource } from "../../../data/use-stale-resource";
import { ALL_TOKEN_REVOKED_CODES, type CloudFilePage, type CloudProvider } from "../providers";
import { type HeldPagesState, useCloudPickerMorePages } from "./use-more-pages";

const SEARCH_PAUSE_MS = 250;
const EMPTY_PAGE: CloudFilePage = { files: [], nextPageToken: null };

/** Only contains first pages. */
const cloudPickerFilesCache = createAccountCache<CloudFilePage>();

export type CloudPickerErrorAction = "reconnect" | "refresh-accounts" | "folder-not-found" | null;
export type CloudPickerFiles = ReturnType<typeof useCloudPickerFiles>;

interface Listing {
  provider: CloudProvider;
  teamId: string;
  /** Null if there is no account to list files from. */
  connectionId: string | null;
  /** The search text as typed. */
  query: string;
  folderId: string | undefined;
}

export function useCloudPickerFiles(
  { provider, teamId, connectionId, query, folderId }: Listing,
  held: HeldPagesState,
) {
  const { paging, pageSize } = provider.picker;
  const typed = query.trim();
  // An emptied field is searched at once. Otherwise the next folder would first be searched for the old text.
  const paused = useDebouncedValue(typed, typed ? SEARCH_PAUSE_MS : 0);
  const q = typed && paused;
  const key = [provider.id, teamId, connectionId ?? "", folderId ?? "root", q.toLowerCase()].join(":");
  const list = (pageToken?: string) =>
    provider.listFiles(teamId, connectionId ?? "", { pageSize, pageToken, ...(q ? { q } : { folderId }) });

  const [failed, setFailed] = useState<{ key: string; action: CloudPickerErrorAction } | null>(null);
  const [reloadingKey, setReloadingKey] = useState<string | null>(null);
  const first = useStaleResource({
    cache: cloudPickerFilesCache,
    key,
    enabled: connectionId !== null,
    initial: EMPTY_PAGE,
    fetcher: list,
    resolveError(failure) {
      setFailed({ key, action: resolveCloudPickerErrorAction(failure) });
      return resolveErrorMessage(failure, `Could not load ${provider.label} files`);
    },
  });
  const { pageError, clearPageError, ...pages } = useCloudPickerMorePages(held, {
    key: connectionId && key,
    firstPage: first.data,
    paging,
    fetchPage: list,
  });

  // The resource keeps the last error until the next answer, so hide it while reloading.
  const isReloading = reloadingKey === key;
  const firstError = isReloading ? null : first.error;
  const isPaged = paging === "pages";
  return {
    ...pages,
    isLoading: first.isLoading || (isReloading && first.data === EMPTY_PAGE),
    isRefreshing: first.isRefreshing && !(isPaged && pages.hasPrev),
    error: firstError ?? (isPaged ? null : pageError),
    errorAction: firstError && failed?.key === key ? failed.action : null,
    pageError: isPaged ? pageError : null,
    async loadFiles(options?: { force: boolean }) {
      clearPageError();
      setReloadingKey(key);
      await first.refresh(options);
      setReloadingKey((current) => (current === key ? null : current));
    },
  };
}

function resolveCloudPickerErrorAction(failure: unknown): CloudPickerErrorAction {
  const { code } = normalizeAuthIpcError(failure);
  if (ALL_TOKEN_REVOKED_CODES.has(code)) {
    return "reconnect";
  }
  if (code === "CLOUD_CONNECTION_NOT_FOUND" || code === "CLOUD_CONNECTION_MODE_MISMATCH") {
    return "refresh-accounts";
  }
  return code === "DROPBOX_FILE_NOT_FOUND" ? "folder-not-found" : null;
}
