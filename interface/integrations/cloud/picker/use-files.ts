import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { useState } from "react";
import { resolveErrorMessage } from "../../../base/error-messages";
import { t } from "../../../base/i18n";
import { useDebouncedValue } from "../../../base/use-debounced-value";
import { createResource, useResource } from "../../../data/resource";
import { ALL_TOKEN_REVOKED_CODES, type CloudFilePage, type CloudProvider } from "../providers";
import { type HeldPagesState, useCloudPickerMorePages } from "./use-more-pages";

const SEARCH_PAUSE_MS = 250;
const EMPTY_PAGE: CloudFilePage = { files: [], nextPageToken: null };

interface Folder {
  provider: CloudProvider;
  teamId: string;
  connectionId: string;
  folderId: string | undefined;
  /** If set, the whole account is searched. */
  q: string;
}

function listFiles({ provider, teamId, connectionId, folderId, q }: Folder, pageToken?: string) {
  const { pageSize } = provider.picker;
  return provider.listFiles(teamId, connectionId, { pageSize, pageToken, ...(q ? { q } : { folderId }) });
}

const folderKey = ({ provider, teamId, connectionId, folderId = "root", q }: Folder) =>
  [provider.id, teamId, connectionId, folderId, q.toLowerCase()].join(":");

const firstPages = createResource<Folder, CloudFilePage>({
  keyOf: folderKey,
  teamOf: ({ teamId }) => teamId,
  initial: EMPTY_PAGE,
  read: (folder) => listFiles(folder),
});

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
  const { paging } = provider.picker;
  const typed = query.trim();
  // An emptied field is searched at once. Otherwise the next folder would first be searched for the old text.
  const paused = useDebouncedValue(typed, typed ? SEARCH_PAUSE_MS : 0);
  const folder = connectionId === null ? null : { provider, teamId, connectionId, folderId, q: typed && paused };
  const key = folder && folderKey(folder);
  const first = useResource(firstPages, folder);
  const { pageError, clearPageError, ...pages } = useCloudPickerMorePages(held, {
    key,
    firstPage: first.data,
    paging,
    fetchPage: async (pageToken) => (folder ? listFiles(folder, pageToken) : EMPTY_PAGE),
  });

  const [reloadingKey, setReloadingKey] = useState<string | null>(null);
  // The resource keeps the last error until the next answer, so hide it while reloading.
  const isReloading = key !== null && reloadingKey === key;
  const failure = isReloading ? undefined : first.failure;
  const firstError = failure
    ? resolveErrorMessage(failure, t("Could not load {{provider}} files", { provider: provider.label }))
    : null;
  const isPaged = paging === "pages";
  return {
    ...pages,
    isLoading: first.isLoading || (isReloading && first.data === EMPTY_PAGE),
    isRefreshing: first.isRefreshing && !(isPaged && pages.hasPrev),
    error: firstError ?? (isPaged ? null : pageError),
    errorAction: failure ? resolveCloudPickerErrorAction(failure) : null,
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
