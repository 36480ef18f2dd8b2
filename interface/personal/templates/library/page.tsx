import { msg } from "@shared/i18n/msg";
import { useSearchParams } from "react-router";
import { useTranslation } from "../../../base/i18n";
import { usePersonalScope } from "../../../core/teams/productivity-scope";
import { libraryWindowBarCountMeta } from "../../../kit/library/personal-page-shell";
import { PageHeader } from "../../../kit/page/page-header";
import { ListUnavailable } from "../../../kit/states/error-state";
import { initialTemplateCategory } from "./catalog";
import { TemplateLibraryGrid, type TemplateLibraryTexts, TemplateSearchField } from "./grid";
import { TemplatesCategorySidebar } from "./sidebar";
import { TemplatesPageFrame } from "./skeletons";
import { useTemplateLibrary } from "./use-template-library";

const TEXTS: TemplateLibraryTexts = {
  loading: msg("Loading templates"),
  saved: msg("Saved by you"),
  noneSaved: msg("No saved templates yet"),
  noneSavedHint: msg("Use Save as template on a task, routine, or project to build your library."),
};

export function TemplatesPage() {
  const { t } = useTranslation();
  const [params] = useSearchParams();
  const library = useTemplateLibrary(usePersonalScope(), initialTemplateCategory(params.get("kind")));
  const { category, isUnavailable, error } = library;
  const counts = library.isLoading ? undefined : library.counts;
  return (
    <TemplatesPageFrame
      header={
        <PageHeader
          title={t("Templates")}
          meta={counts && libraryWindowBarCountMeta(counts[category])}
          actions={<TemplateSearchField quiet library={library} />}
        />
      }
      sidebar={<TemplatesCategorySidebar activeCategory={category} counts={counts} onSelect={library.setCategory} />}
    >
      <TemplateLibraryGrid
        library={library}
        texts={TEXTS}
        loadError={isUnavailable ? null : error}
        unavailable={
          isUnavailable &&
          category === "saved" && (
            <ListUnavailable
              title={t("Could not load templates")}
              message={error ?? undefined}
              onRetry={library.refresh}
            />
          )
        }
        onDelete={library.deleteItem}
      />
    </TemplatesPageFrame>
  );
}
