import { Fragment, useEffect, useRef } from "react";
import { useTranslation } from "../../../base/i18n";
import { Button } from "../../../kit/button";
import { FormAlert } from "../../../kit/fields/form-alert";
import { ListSearchField } from "../../../kit/fields/list-search-field";
import { EmptyState } from "../../../kit/states/empty-state";
import { ErrorState } from "../../../kit/states/error-state";
import { EmbeddedSectionSkeleton } from "../../../kit/states/skeleton";
import { CloudPickerFileRows } from "./file-rows";
import type { CloudPickerModel } from "./use-model";
import { resolveCloudPickerPageCountLabel } from "./wording";

type ModelProps = { model: CloudPickerModel };

const MAX_QUERY_LENGTH = 200;

export function CloudPickerConnectedView({ model }: ModelProps) {
  const { supportsFolders, picker } = model.provider;
  const search = useRef<HTMLInputElement>(null);
  const folderId = model.folderStack.at(-1)?.externalId;
  // biome-ignore lint/correctness/useExhaustiveDependencies: opening a folder removes the button that had the focus
  useEffect(() => search.current?.focus(), [folderId, model.isSearching]);
  return (
    <>
      <ListSearchField
        inputRef={search}
        value={model.query}
        placeholder={picker.searchPlaceholder}
        aria-label={picker.searchAriaLabel}
        maxLength={MAX_QUERY_LENGTH}
        readOnly={model.isLinking}
        onChange={model.setQuery}
      />
      {supportsFolders && !model.isSearching && (
        <div>
          {picker.browseHint && <p className="cloud-picker__hint">{picker.browseHint}</p>}
          <CloudPickerBreadcrumb model={model} />
        </div>
      )}
      {!model.listError && <FormAlert variant="error" message={model.filesState.pageError} />}
      <CloudPickerFileList model={model} />
    </>
  );
}

function CloudPickerBreadcrumb({ model }: ModelProps) {
  const { t } = useTranslation();
  const { folderStack, navigateToFolder } = model;
  const { rootLabel } = model.provider.picker;
  const crumb = (name: string, index: number) => (
    <Button variant="ghost" size="sm" disabled={model.isLinking} onClick={() => navigateToFolder(index)}>
      <span className="clip">{name}</span>
    </Button>
  );
  return (
    <nav className="cloud-picker__path" aria-label={t("{{rootLabel}} folder path", { rootLabel })}>
      {crumb(rootLabel, -1)}
      {folderStack.map(({ externalId, name }, index) => (
        <Fragment key={externalId}>
          <span aria-hidden="true">/</span>
          {index < folderStack.length - 1 ? (
            crumb(name, index)
          ) : (
            <b className="clip" aria-current="location">
              {name}
            </b>
          )}
        </Fragment>
      ))}
    </nav>
  );
}

function CloudPickerFileList({ model }: ModelProps) {
  const { t } = useTranslation();
  const { files, isLoading, isRefreshing, hasPrev, pageIndex } = model.filesState;
  if (isLoading && files.length === 0) {
    return <EmbeddedSectionSkeleton />;
  }
  if (model.listError) {
    return <ErrorState message={model.listError} onRetry={model.retry} />;
  }
  // If the last page is empty, "Previous" is still needed.
  if (files.length === 0 && !hasPrev) {
    return !isRefreshing && <CloudPickerBrandEmpty model={model} />;
  }
  const isPaged = model.provider.picker.paging === "pages";
  return (
    <>
      <CloudPickerFileRows key={isPaged ? pageIndex : model.folderStack.length} model={model} />
      <div className="cloud-picker__pager">
        <p className="cloud-picker__hint" aria-live="polite">
          {resolveCloudPickerPageCountLabel(isPaged, model.filesState)}{" "}
          {isRefreshing && <span>{t("Updating results…")}</span>}
        </p>
        {isPaged ? <PageButtons model={model} /> : <LoadMoreButton model={model} />}
      </div>
    </>
  );
}

function PageButtons({ model }: ModelProps) {
  const { t } = useTranslation();
  const { hasNext, hasPrev, isLoadingPage, loadNextPage, loadPrevPage } = model.filesState;
  return (
    (hasNext || hasPrev) && (
      <>
        <Button size="sm" aria-label={t("Previous page")} disabled={!hasPrev || isLoadingPage} onClick={loadPrevPage}>
          {t("Previous")}
        </Button>
        <Button
          size="sm"
          aria-label={t("Next page")}
          disabled={!hasNext}
          loading={isLoadingPage}
          loadingLabel={t("Next", { context: "page" })}
          onClick={loadNextPage}
        >
          {t("Next", { context: "page" })}
        </Button>
      </>
    )
  );
}

function LoadMoreButton({ model }: ModelProps) {
  const { t } = useTranslation();
  const { hasNext, isLoadingPage, loadNextPage } = model.filesState;
  return (
    hasNext && (
      <Button size="sm" loading={isLoadingPage} loadingLabel={t("Loading…")} onClick={loadNextPage}>
        {t("Load more")}
      </Button>
    )
  );
}

function CloudPickerBrandEmpty({ model }: ModelProps) {
  const { t } = useTranslation();
  const { Icon, picker } = model.provider;
  const inFolder = model.folderStack.length > 0;
  const goBack = inFolder && <Button onClick={model.popFolder}>{t("Go back")}</Button>;
  return (
    <EmptyState
      {...picker.emptyCopy(model.query, inFolder)}
      icon={<Icon size={24} />}
      action={model.isSearching ? <Button onClick={() => model.setQuery("")}>{t("Clear search")}</Button> : goBack}
    />
  );
}
