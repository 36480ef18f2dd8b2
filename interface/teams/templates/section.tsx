import { english, msg } from "@shared/i18n/msg";
import { useSearchParams } from "react-router";
import { useTranslation } from "../../base/i18n";
import { GUEST_EMPTY_HINT } from "../../core/teams/labels";
import { isReadOnlyScope, type TeamProductivityScope } from "../../core/teams/productivity-scope";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import { useConfirmedAction } from "../../kit/dialog/use-confirmed-action";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { PersonalPageShell } from "../../kit/library/personal-page-shell";
import { KIND_CATEGORIES, TEMPLATE_KINDS } from "../../personal/templates/kinds";
import { initialTemplateCategory, type TemplateLibraryCategory } from "../../personal/templates/library/catalog";
import {
  TemplateLibraryGrid,
  type TemplateLibraryTexts,
  TemplateSearchField,
} from "../../personal/templates/library/grid";
import { useTemplateLibrary } from "../../personal/templates/library/use-template-library";
import "../../personal/library/page-body.css";
import "./section.css";

const TEXTS: TemplateLibraryTexts = {
  loading: msg("Loading team templates"),
  saved: msg("Saved by your team"),
  noneSaved: msg("No saved team templates yet"),
  noneSavedHint: msg("Use Save as template on a team task, routine, or project to build your library."),
};

const CATEGORY_TABS: readonly { id: TemplateLibraryCategory; label: string }[] = [
  { id: "all", label: msg("All") },
  { id: "saved", label: msg("Saved", { context: "list" }) },
  ...KIND_CATEGORIES.map((id) => ({ id, label: TEMPLATE_KINDS[id].plural })),
];

/** A team's templates, for its settings and its work tab. The caller provides scrolling and padding. */
export function TeamTemplatesSection({ scope }: { scope: TeamProductivityScope }) {
  const { t } = useTranslation();
  const [params] = useSearchParams();
  const isGuest = isReadOnlyScope(scope);
  const library = useTemplateLibrary(scope, initialTemplateCategory(params.get("kind")));
  const deletion = useConfirmedAction({
    run: library.deleteItem,
    failureMessage: "Could not delete template",
    closesAtOnce: true,
  });
  return (
    <>
      <div className="team-templates__toolbar">
        <SegmentedControl
          ariaLabel={t("Template categories")}
          options={CATEGORY_TABS.map(({ id, label }) => ({
            value: id,
            label: t(label, { context: "list" }),
            count: id === "saved" && library.isLoading ? null : library.counts[id],
          }))}
          value={library.category}
          onChange={library.setCategory}
        />
        <TemplateSearchField library={library} />
      </div>
      <TemplateLibraryGrid
        library={library}
        texts={isGuest ? { ...TEXTS, noneSavedHint: GUEST_EMPTY_HINT } : TEXTS}
        loadError={library.error}
        onDelete={isGuest ? undefined : deletion.ask}
      />
      <ConfirmDialog
        {...deletion.dialog}
        title={t("Delete template?")}
        message={english(`"${deletion.subject?.title}" will be permanently removed from your team library.`)}
        confirmLabel={t("Delete")}
        tone="danger"
      />
    </>
  );
}

/** For the team's work tab. */
export const EmbeddedTeamTemplates = ({ scope }: { scope: TeamProductivityScope }) => (
  <PersonalPageShell embedded>
    <TeamTemplatesSection scope={scope} />
  </PersonalPageShell>
);
