import { type ReactNode, useCallback } from "react";
import { useTranslation } from "../../../base/i18n";
import { useLatest } from "../../../base/use-latest";
import { SKELETON_LOADING_OPTIONS } from "../../../base/use-smooth-loading";
import { FormAlert } from "../../../kit/fields/form-alert";
import { ListSearchField } from "../../../kit/fields/list-search-field";
import { useSpokenHits } from "../../../kit/fields/use-spoken-hits";
import { SectionHead } from "../../../kit/page/section-head";
import { WindowedGrid } from "../../../kit/rows/windowed-grid";
import { AsyncContent } from "../../../kit/states/async-content";
import { EmptyState, IllustratedEmpty } from "../../../kit/states/empty-state";
import { getItemId } from "../../library/items";
import { TemplateApplyDialog } from "../dialog/apply-dialog";
import { type TemplateCardActions, TemplatePreviewGridCard } from "./card";
import type { TemplateLibraryItem } from "./catalog";
import { TemplatesGridSkeleton } from "./skeletons";
import type { TemplateLibrary } from "./use-template-library";
import "./grid.css";

/** In English. */
export type TemplateLibraryTexts = Record<"loading" | "saved" | "noneSaved" | "noneSavedHint", string>;

interface TemplateLibraryGridProps {
  library: TemplateLibrary;
  texts: TemplateLibraryTexts;
  loadError: string | null;
  /** Shown instead of the cards. */
  unavailable?: ReactNode;
  /** Left out if the user can't delete templates. */
  onDelete: ((item: TemplateLibraryItem) => unknown) | undefined;
}

/**
 * The content of a user's or team's template library: errors, cards or an empty state, and the dialog for applying one.
 */
export function TemplateLibraryGrid({ library, texts, loadError, unavailable, onDelete }: TemplateLibraryGridProps) {
  const { t } = useTranslation();
  const { category, sections, dialog } = library;
  useSpokenHits(library.query, sections.saved.length + sections.starter.length);
  const latestDelete = useLatest(onDelete);
  const deleteItem = useCallback((item: TemplateLibraryItem) => void latestDelete.current?.(item), [latestDelete]);
  const actions: TemplateCardActions = { onOpen: library.openItem, onDelete: onDelete && deleteItem };
  const empty =
    category === "saved" ? (
      <IllustratedEmpty compact icon="folder" title={t(texts.noneSaved)} hint={t(texts.noneSavedHint)} />
    ) : (
      <EmptyState compact title={t("No templates match")} hint={t("Try another category or clear your search.")} />
    );
  const cards = (
    <>
      <TemplateGridSection {...actions} title={t(texts.saved)} items={sections.saved} />
      <TemplateGridSection {...actions} title={t("Starter templates")} items={sections.starter} />
    </>
  );
  return (
    <div className="template-library">
      <FormAlert variant="error" message={loadError} />
      <FormAlert variant="error" message={library.actionError} />
      <AsyncContent
        {...SKELETON_LOADING_OPTIONS}
        loading={library.isLoading}
        label={t(texts.loading)}
        fallback={<TemplatesGridSkeleton />}
      >
        {unavailable || (sections.saved.length + sections.starter.length === 0 ? empty : cards)}
      </AsyncContent>
      {dialog && <TemplateApplyDialog key={dialog.key} {...dialog.props} />}
    </div>
  );
}

export function TemplateSearchField({ library, quiet }: { library: TemplateLibrary; quiet?: boolean }) {
  const { t } = useTranslation();
  return (
    <ListSearchField
      className="template-search"
      quiet={quiet}
      placeholder={t("Search templates")}
      aria-label={t("Search templates")}
      value={library.query}
      onChange={library.setQuery}
    />
  );
}

interface TemplateGridSectionProps extends TemplateCardActions {
  title: string;
  items: readonly TemplateLibraryItem[];
}

const TemplateGridSection = ({ title, items, ...actions }: TemplateGridSectionProps) =>
  items.length > 0 && (
    <section className="template-section" aria-label={title}>
      <SectionHead title={title} />
      <WindowedGrid
        className="template-grid"
        items={items}
        getId={getItemId}
        renderItem={(item) => <TemplatePreviewGridCard item={item} {...actions} />}
      />
    </section>
  );
