import { type Dispatch, type SetStateAction, useEffect } from "react";
import { resolveErrorMessage } from "../../../base/error-messages";
import type { CloudFilePage, CloudProvider } from "../providers";

/** All pages except the first. They are kept when the picker is closed. */
interface HeldPages {
  key: string | null;
  pages: readonly CloudFilePage[];
  pageIndex: number;
  isLoadingPage: boolean;
  pageError: string | null;
}

export type HeldPagesState = [HeldPages, Dispatch<SetStateAction<HeldPages>>];

export const NO_PAGES: HeldPages = { key: null, pages: [], pageIndex: 0, isLoadingPage: false, pageError: null };

interface MorePagesOptions {
  /** Null while nothing is listed. */
  key: string | null;
  firstPage: CloudFilePage;
  paging: CloudProvider["picker"]["paging"];
  fetchPage: (pageToken: string) => Promise<CloudFilePage>;
}

export function useCloudPickerMorePages(
  [stored, setHeld]: HeldPagesState,
  { key, firstPage, paging, fetchPage }: MorePagesOptions,
) {
  useEffect(() => {
    if (key !== null) {
      setHeld((held) => (held.key === key ? held : { ...NO_PAGES, key }));
    }
  }, [key, setHeld]);

  const held = stored.key === key ? stored : NO_PAGES;
  const { pageIndex, isLoadingPage, pageError } = held;
  const pages = [firstPage, ...held.pages];
  const { files: pageFiles, nextPageToken } = pages[pageIndex] ?? firstPage;
  const shown = paging === "pages" ? pageFiles : pages.slice(0, pageIndex + 1).flatMap(({ files }) => files);

  function loadNextPage() {
    if (nextPageToken === null || isLoadingPage) {
      return;
    }
    if (pages[pageIndex + 1]) {
      setHeld({ ...held, pageIndex: pageIndex + 1, pageError: null });
      return;
    }
    const asking = { ...held, key, isLoadingPage: true, pageError: null };
    const settle = (outcome: Partial<HeldPages>) =>
      setHeld((current) => (current === asking ? { ...asking, ...outcome, isLoadingPage: false } : current));
    setHeld(asking);
    fetchPage(nextPageToken).then(
      (page) => settle({ pages: [...held.pages, page], pageIndex: pageIndex + 1 }),
      (failure) => settle({ pageError: resolveErrorMessage(failure, "Could not load more files") }),
    );
  }

  return {
    // After a reload, the first page may overlap the others.
    files: [...new Map(shown.map((file) => [file.externalId, file])).values()],
    hasNext: nextPageToken !== null,
    hasPrev: pageIndex > 0,
    pageIndex,
    isLoadingPage,
    pageError,
    loadNextPage,
    loadPrevPage() {
      if (pageIndex > 0 && !isLoadingPage) {
        setHeld({ ...held, pageIndex: pageIndex - 1, pageError: null });
      }
    },
    clearPageError: () => setHeld((current) => (current.pageError ? { ...current, pageError: null } : current)),
  };
}
