import { type ReactNode, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { useHistoryShortcuts } from "../../base/use-history-shortcuts";
import { KeyboardShortcutsProvider, useKeyboardShortcuts } from "../../core/inbox/shortcuts/context";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { useUnsavedChangesGuard } from "../../kit/dialog/unsaved-changes";
import { ListSearchField } from "../../kit/fields/list-search-field";
import { EmbeddedSectionSkeleton } from "../../kit/states/skeleton";
import { useGlobalShortcuts } from "./use-global-shortcuts";
import "./shell.css";

const sheetCode = lazyModule(() => import("./sheet"));

export function DashboardKeyboardShortcutsShell({ children }: { children: ReactNode }) {
  const shortcuts = useGlobalShortcuts();
  useHistoryShortcuts(useUnsavedChangesGuard());
  return (
    <KeyboardShortcutsProvider value={shortcuts}>
      {children}
      {shortcuts.overlayOpen && <ShortcutsOverlay />}
    </KeyboardShortcutsProvider>
  );
}

/** The dialog opens before its content is loaded, so that letters typed after "?" reach its search field. */
function ShortcutsOverlay() {
  const { t } = useTranslation();
  const { bindings, closeOverlay } = useKeyboardShortcuts();
  const [query, setQuery] = useState("");
  const code = useLazyModule(sheetCode, true);
  const searchLabel = t("Search shortcuts");
  return (
    <ModalShell
      open
      wide
      title={t("Keyboard shortcuts")}
      headerActions={
        <ListSearchField
          className="shortcuts-search"
          size="sm"
          value={query}
          onChange={setQuery}
          placeholder={searchLabel}
          aria-label={searchLabel}
        />
      }
      onClose={closeOverlay}
    >
      {code ? <code.ShortcutsSheet bindings={bindings} query={query} /> : <EmbeddedSectionSkeleton />}
    </ModalShell>
  );
}
