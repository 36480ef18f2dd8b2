import { createContext, type ReactNode, use, useEffect, useId, useMemo, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { ConfirmDialog } from "./confirm-dialog";

/** Which forms hold input that nobody has saved. */
export function createDirtyRegistry() {
  const dirtyForms = new Set<string>();
  return {
    setDirty(id: string, dirty: boolean) {
      if (dirty) {
        dirtyForms.add(id);
      } else {
        dirtyForms.delete(id);
      }
    },
    hasDirty: () => dirtyForms.size > 0,
  };
}

interface UnsavedChanges {
  setDirty: (id: string, dirty: boolean) => void;
  confirmLeave: (proceed: () => void) => void;
}

/** Without a provider nothing is ever unsaved. */
const UnsavedChangesContext = createContext<UnsavedChanges>({
  setDirty() {},
  confirmLeave: (proceed) => proceed(),
});

export function UnsavedChangesProvider({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  const [registry] = useState(createDirtyRegistry);
  const [pendingLeave, setPendingLeave] = useState<{ proceed: () => void } | null>(null);
  const changes = useMemo(
    () => ({
      setDirty: registry.setDirty,
      confirmLeave: (proceed: () => void) => (registry.hasDirty() ? setPendingLeave({ proceed }) : proceed()),
    }),
    [registry],
  );
  return (
    <UnsavedChangesContext value={changes}>
      {children}
      <ConfirmDialog
        open={pendingLeave !== null}
        title={t("Discard unsaved changes?")}
        message={t("You have edits that haven't been saved yet.")}
        confirmLabel={t("Discard")}
        cancelLabel={t("Keep editing")}
        tone="danger"
        onConfirm={() => {
          setPendingLeave(null);
          pendingLeave?.proceed();
        }}
        onCancel={() => setPendingLeave(null)}
      />
    </UnsavedChangesContext>
  );
}

/** Tells, while the calling form is shown, whether it holds unsaved changes. */
export function useRegisterUnsavedChanges(hasChanges: boolean): void {
  const { setDirty } = use(UnsavedChangesContext);
  const id = useId();
  useEffect(() => {
    setDirty(id, hasChanges);
    return () => setDirty(id, false);
  }, [id, hasChanges, setDirty]);
}

/** Runs what would lose unsaved changes only once the user agrees. */
export const useUnsavedChangesGuard = (): ((proceed: () => void) => void) => use(UnsavedChangesContext).confirmLeave;
