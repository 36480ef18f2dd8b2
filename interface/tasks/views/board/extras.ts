import { createContext, use } from "react";

/** Options of a project's board. Its list also marks blocked tasks. */
export interface BoardCardExtras {
  showBlocked: boolean;
  blockedIds: ReadonlySet<string>;
  showSubtaskCount: boolean;
  /** The number of cards in the "Done" column, or null for all. */
  donePreview: number | null;
  onShowMoreDone: (() => void) | null;
}

const BoardCardExtrasContext = createContext<BoardCardExtras>({
  showBlocked: false,
  blockedIds: new Set(),
  showSubtaskCount: false,
  donePreview: null,
  onShowMoreDone: null,
});

export const BoardCardExtrasProvider = BoardCardExtrasContext.Provider;

export const useBoardCardExtras = (): BoardCardExtras => use(BoardCardExtrasContext);

export function useIsBlocked(taskId: string): boolean {
  const { showBlocked, blockedIds } = useBoardCardExtras();
  return showBlocked && blockedIds.has(taskId);
}
