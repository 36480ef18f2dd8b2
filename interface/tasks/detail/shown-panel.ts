import { useEffect, useSyncExternalStore } from "react";
import { createStateCell } from "../../base/state-cell";
import { useTasks } from "../store/context";

interface ShownTaskPanel {
  isOpen: boolean;
  /** True if it belongs to the window's own store, not a team's or project's. */
  isOfShell: boolean;
  closePanel: () => void;
}

/**
 * The visible task panel. A store's selected task isn't enough to know that: it stays when the page or its workspace is
 * left.
 */
const shown = createStateCell<{ panel: ShownTaskPanel | null }>({ panel: null });

export const readShownTaskPanel = (): ShownTaskPanel | null => shown.get().panel;

export const useIsTaskOpen = (): boolean =>
  useSyncExternalStore(shown.subscribe, () => readShownTaskPanel()?.isOpen ?? false);

export function usePublishTaskPanel(): void {
  const { selectedTask, isLoadingSelected, composeInShell: isOfShell, closePanel } = useTasks();
  const isOpen = selectedTask !== null || isLoadingSelected;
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
