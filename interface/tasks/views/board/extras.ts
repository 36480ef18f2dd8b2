import { createContext, use } from "react";

/** What a project adds to its board. */
export interface BoardCardExtras {
  showBlocked: boolean;
  blockedIds: ReadonlySet<string>;
  showSubtaskCount: boolean;
  /** How many cards the column "Done" shows; null for all. */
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
