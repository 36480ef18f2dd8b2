import { useEffect, useSyncExternalStore } from "react";
import { createStateCell } from "../../base/state-cell";
import { useTasks } from "../store/context";

interface ShownTaskPanel {
  isOpen: boolean;
  /** It shows the tasks of the window's own store, not a team's or a project's. */
  isOfShell: boolean;
  closePanel: () => void;
}

/** A store's selection outlasts its page, so only the page that has a place for the panel knows whether one is open. */
const shown = createStateCell<{ panel: ShownTaskPanel | null }>({ panel: null });

export const readShownTaskPanel = (): ShownTaskPanel | null => shown.get().panel;

export const useIsTaskOpen = (): boolean =>
  useSyncExternalStore(shown.subscribe, () => readShownTaskPanel()?.isOpen ?? false);

export function usePublishTaskPanel(): void {
  const { selectedId, composeInShell: isOfShell, closePanel } = useTasks();
  const isOpen = selectedId !== null;
  useEffect(() => {
    const panel = { isOpen, isOfShell, closePanel };
    shown.set({ panel });
    return () => {
      if (readShownTaskPanel() === panel) {
        shown.set({ panel: null });
      }
    };
  }, [isOpen, isOfShell, closePanel]);
}
