import { useCallback, useEffect, useState } from "react";
import { lazyModule, useLazyModule } from "../../../base/lazy-module";
import { subscribeAccountSessionReset } from "../../../data/session-buses";
import { RetainWhileClosing } from "../../../kit/dialog/retain-while-closing";

const dialogModule = lazyModule(() => import("./dialog"));

/** Renders the dialog for creating teams. Its code is loaded when it is first opened. */
export function useCreateTeamHost() {
  const [{ open, parentTeamId, opening }, setState] = useState<{
    open: boolean;
    parentTeamId: string | null;
    opening: number;
  }>({ open: false, parentTeamId: null, opening: 0 });
  const openCreateModal = useCallback(
    (parent: string | null = null) =>
      setState((last) => ({ open: true, parentTeamId: parent, opening: last.opening + 1 })),
    [],
  );
  const closeCreateModal = useCallback(() => setState((last) => (last.open ? { ...last, open: false } : last)), []);
  useEffect(() => subscribeAccountSessionReset(closeCreateModal), [closeCreateModal]);

  const TeamsCreateModal = useLazyModule(dialogModule, open)?.TeamsCreateModal;
  const dialog = (
    <RetainWhileClosing live={open}>
      {TeamsCreateModal && (
        <TeamsCreateModal key={opening} open parentTeamId={parentTeamId} onClose={closeCreateModal} />
      )}
    </RetainWhileClosing>
  );
  return { openCreateModal, dialog };
}
