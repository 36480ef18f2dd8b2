import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { loadingOptionsForEmbedded } from "../../base/use-smooth-loading";
import { Button, FormAlert, ListUnavailable, RdIcon } from "../../kit";
import { showPersonalPageCreateBar } from "../../kit/library/personal-page-shell";
import { AsyncContent } from "../../kit/states/async-content";
import "./page-body.css";

export interface LibraryLoadState {
  isLoading: boolean;
  error: string | null;
  isUnavailable: boolean;
  refresh: () => unknown;
}

interface LibraryPageBodyProps {
  store: LibraryLoadState;
  /** Of the whole scope, whatever a tab leaves out. */
  itemCount: number;
  /** Inside a team's page, where the body has no window bar. */
  embedded: boolean;
  /** In English. */
  loadingLabel: string;
  unavailableTitle: string;
  /** What the window bar would hold: shown above the items when embedded. */
  createBar: ReactNode;
  skeleton: ReactNode;
  empty: ReactNode;
  children: ReactNode;
}

/** The states of a library page: loading, unavailable, empty, or its items under the last failure. */
export function LibraryPageBody({ store, itemCount, embedded, ...page }: LibraryPageBodyProps) {
  const { t } = useTranslation();
  const { isLoading, error, isUnavailable, refresh } = store;
  const loaded = itemCount === 0 ? page.empty : page.children;
  return (
    <>
      {embedded && showPersonalPageCreateBar(embedded, isLoading, itemCount) && (
        <div className="library-page__create-bar">{page.createBar}</div>
      )}
      {!isUnavailable && <FormAlert variant="error" className="library-page__alert" message={error} />}
      <AsyncContent
        {...loadingOptionsForEmbedded(embedded)}
        className="library-page__content"
        loading={isLoading}
        label={t(page.loadingLabel)}
        fallback={page.skeleton}
      >
        {isUnavailable ? (
          <ListUnavailable title={page.unavailableTitle} message={error ?? undefined} onRetry={refresh} />
        ) : (
          loaded
        )}
      </AsyncContent>
    </>
  );
}

export const LibraryCreateButton = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <Button variant="primary" onClick={() => onClick()}>
    <RdIcon name="plus" size="sm" />
    {label}
  </Button>
);
