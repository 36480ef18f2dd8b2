import type { TemplateCustomization } from "@shared/productivity/template-apply";
import type { Template } from "@shared/productivity/templates";
import { useCallback, useMemo, useState } from "react";
import { resolveErrorMessage } from "../../../base/error-messages";
import { useTranslation } from "../../../base/i18n";
import { useIsOnScreen } from "../../../base/use-is-on-screen";
import { useLatest } from "../../../base/use-latest";
import type { NewTemplate } from "../../../core/personal/templates/requests";
import { createTemplate, deleteTemplate, templatesResource } from "../../../core/personal/templates/store";
import type { ProductivityScope } from "../../../core/teams/productivity-scope";
import { useResource } from "../../../data/resource";
import { refuseInOtherAccount, watchAccount } from "../../../data/write-queue";
import { useToast } from "../../../kit/toasts/toast-provider";
import { runUndoableTemplateDelete } from "../../../kit/toasts/undoable";
import {
  buildTemplateLibraryCatalog,
  countTemplatesByCategory,
  filterTemplateLibraryItems,
  splitTemplateLibrarySections,
  type TemplateLibraryCategory,
  type TemplateLibraryItem,
} from "./catalog";

export type TemplateLibrary = ReturnType<typeof useTemplateLibrary>;

/** One opening of the dialog. Kept while the dialog fades out. */
interface Opening {
  number: number;
  item: TemplateLibraryItem;
  /** The user may switch the workspace while the dialog is open. */
  scope: ProductivityScope;
  open: boolean;
  error: string | null;
}

/** The saved and built-in templates of a scope, with searching, applying and deleting. */
export function useTemplateLibrary(scope: ProductivityScope, initialCategory: TemplateLibraryCategory = "all") {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { data: templates, busy, isLoading, error, isUnavailable, refresh } = useResource(templatesResource, scope);
  const [category, setCategory] = useState(initialCategory);
  const [query, setQuery] = useState("");
  const [opening, setOpening] = useState<Opening | null>(null);
  /** The number of the opening whose template is being applied. */
  const [applying, setApplying] = useState<number | null>(null);
  const [actionError, setActionError] = useState<string | null>(null);
  const latestOpening = useLatest(opening);
  const latestScope = useLatest(scope);
  const isOnScreen = useIsOnScreen();

  const catalog = useMemo(
    () => buildTemplateLibraryCatalog(scope.lifeContext, templates),
    [scope.lifeContext, templates],
  );
  const sections = useMemo(
    () => splitTemplateLibrarySections(filterTemplateLibraryItems(catalog, category, query)),
    [catalog, category, query],
  );

  const changeOpening = (change: Partial<Opening>) => setOpening((current) => current && { ...current, ...change });
  const tellFailure = (message: string) => (isOnScreen.current ? setActionError(message) : toast.error(message));

  async function apply({ number, item, scope: openedIn }: Opening, customization: TemplateCustomization) {
    const isSameAccount = watchAccount();
    // The dialog may have been closed and opened for another template.
    const isStillOpen = () =>
      isOnScreen.current && latestOpening.current?.number === number && latestOpening.current.open;
    setApplying(number);
    changeOpening({ error: null });
    try {
      const { applyTemplate } = await import("../apply");
      refuseInOtherAccount(isSameAccount);
      await applyTemplate(openedIn, item.id, customization);
      toast.success(t("Created from template"));
      setOpening((current) => (current?.number === number ? { ...current, open: false } : current));
    } catch (failure) {
      const message = resolveErrorMessage(failure, "Could not create from template");
      if (isStillOpen()) {
        changeOpening({ error: message });
      } else if (isSameAccount()) {
        tellFailure(message);
      }
    } finally {
      setApplying(null);
    }
  }

  /** Never rejects. Errors are stored in `actionError`. */
  async function deleteItem({ id }: TemplateLibraryItem) {
    const template = templates.find((other) => other.id === id);
    // Its card stays until the answer, and may be clicked again.
    if (!template || busy.has(id)) {
      return;
    }
    const isSameAccount = watchAccount();
    setActionError(null);
    try {
      await runUndoableTemplateDelete({
        snapshot: snapshotOf(template, scope),
        async performDelete() {
          await deleteTemplate(scope, id);
          refuseInOtherAccount(isSameAccount);
        },
        restoreTemplate: (snapshot) => createTemplate(scope, snapshot),
        toast,
      });
    } catch (failure) {
      if (isSameAccount()) {
        tellFailure(resolveErrorMessage(failure, "Could not delete template"));
      }
    }
  }

  return {
    isLoading,
    error,
    isUnavailable,
    refresh: () => refresh(),
    category,
    setCategory,
    query,
    setQuery,
    /** Counts all templates, even if a search hides some. */
    counts: useMemo(() => countTemplatesByCategory(catalog), [catalog]),
    sections,
    actionError,
    deleteItem,
    openItem: useCallback(
      (item: TemplateLibraryItem) => {
        setActionError(null);
        const openedIn = latestScope.current;
        setOpening((last) => ({ number: (last?.number ?? 0) + 1, item, scope: openedIn, open: true, error: null }));
      },
      [latestScope],
    ),
    /** Props for a `TemplateApplyDialog`. */
    dialog: opening && {
      key: opening.number,
      props: {
        open: opening.open,
        item: opening.item,
        error: opening.error,
        applying: applying !== null,
        isSent: applying === opening.number,
        teamScope: scope.kind === "team" ? scope : null,
        onClose: () => changeOpening({ open: false }),
        onDismissError: () => changeOpening({ error: null }),
        onApply: (customization: TemplateCustomization) => void apply(opening, customization),
      },
    },
  };
}

/** The data needed to create the template again. */
function snapshotOf(template: Template, scope: ProductivityScope): NewTemplate {
  const { kind, title, description, payload, sourceEntityId, visibility, sharedWithUserIds = [] } = template;
  return {
    kind,
    title,
    ...(description !== null && { description }),
    payload,
    ...(sourceEntityId !== null && { sourceEntityId }),
    ...(scope.kind === "team" && { visibility: visibility ?? "private", sharedWithUserIds }),
  };
}
