import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { SKELETON_LOADING_OPTIONS } from "../../base/use-smooth-loading";
import { GUEST_EMPTY_HINT } from "../../core/teams/labels";
import { Button } from "../../kit/button";
import { classNames } from "../../kit/class-names";
import { FormAlert } from "../../kit/fields/form-alert";
import { showPersonalPageCreateBar } from "../../kit/library/personal-page-shell";
import { RdIcon, type RdIconName } from "../../kit/rd-icon";
import { AsyncContent } from "../../kit/states/async-content";
import { IllustratedEmpty } from "../../kit/states/empty-state";
import { ListUnavailable } from "../../kit/states/error-state";
import "./page-body.css";

interface LibraryLoadState {
  isLoading: boolean;
  error: string | null;
  isUnavailable: boolean;
  refresh: () => unknown;
}

interface LibraryPageBodyProps {
  store: LibraryLoadState;
  /** The number of all items of the scope, even if a tab hides some. */
  itemCount: number;
  /** True on a team's page, where there is no window bar for this content. */
  embedded: boolean;
  /** In English. */
  loadingLabel: string;
  unavailableTitle: string;
  /** The content of the window bar. When embedded, it is shown above the items. */
  createBar: ReactNode;
  skeleton: ReactNode;
  empty: ReactNode;
  children: ReactNode;
}

/** Shows a library page's current state: loading, unavailable, empty, or its items with the latest error. */
export function LibraryPageBody({ store, itemCount, embedded, ...page }: LibraryPageBodyProps) {
  const { t } = useTranslation();
  const { isLoading, error, isUnavailable, refresh } = store;
  const loaded = itemCount === 0 ? page.empty : page.children;
  const hasBar = showPersonalPageCreateBar(embedded, isLoading, itemCount);
  return (
    <>
      {embedded && (hasBar || isLoading) && (
        <div className={classNames("library-page__create-bar", !hasBar && "is-coming")}>{page.createBar}</div>
      )}
      {!isUnavailable && <FormAlert variant="error" className="library-page__alert" message={error} />}
      <AsyncContent
        {...SKELETON_LOADING_OPTIONS}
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

interface LibraryEmptyProps {
  icon: RdIconName;
  title: string;
  hint: string;
  action: ReactNode;
  isReadOnly: boolean;
}

/** For a library without any items. Guests can't create the first one. */
export function LibraryEmpty({ icon, title, hint, action, isReadOnly }: LibraryEmptyProps) {
  const { t } = useTranslation();
  return (
    <IllustratedEmpty
      icon={icon}
      title={title}
      hint={isReadOnly ? t(GUEST_EMPTY_HINT) : hint}
      action={!isReadOnly && action}
    />
  );
}
