import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from "react";
import { registerClearableCache } from "../../data/client-caches";
import { type Autosave, type AutosaveRules, createAutosave } from "./autosave";

interface AutosavedField<Item, Stored> {
  storedOf: (item: Item) => Stored;
  /** By the record's id. */
  kept: Map<string, Autosave<Stored>>;
}

/**
 * One text of a kind of record, such as the titles of tasks.
 * What couldn't be saved waits here for its record to be shown again, until the account changes.
 */
export function autosavedField<Item, Stored>(storedOf: (item: Item) => Stored): AutosavedField<Item, Stored> {
  const kept = new Map<string, Autosave<Stored>>();
  registerClearableCache(() => {
    for (const autosave of kept.values()) {
      autosave.discard();
    }
    kept.clear();
  });
  return { storedOf, kept };
}

/** Saves after a pause, and when another record is shown or the editor or the window goes. */
export function useAutosave<Item extends { id: string }, Stored>(
  { storedOf, kept }: AutosavedField<Item, Stored>,
  item: Item,
  rules: AutosaveRules<Stored>,
) {
  const open = () => ({ id: item.id, autosave: kept.get(item.id) ?? createAutosave(storedOf(item), rules) });
  let [shown, setShown] = useState(open);
  if (shown.id !== item.id) {
    shown = open();
    setShown(shown);
  }
  const { id, autosave } = shown;
  const state = useSyncExternalStore(autosave.subscribe, autosave.getState);

  useLayoutEffect(() => autosave.setRules(rules));
  useLayoutEffect(() => autosave.follow(storedOf(item)), [autosave, item, storedOf]);
  useEffect(() => {
    kept.set(id, autosave);
    window.addEventListener("beforeunload", autosave.flush);
    window.addEventListener("online", autosave.retry);
    return () => {
      window.removeEventListener("online", autosave.retry);
      window.removeEventListener("beforeunload", autosave.flush);
      void autosave.flush().then(() => {
        if (!autosave.isShown() && !autosave.getState().isSaving) {
          kept.delete(id);
        }
      });
    };
  }, [kept, id, autosave]);

  return { ...state, setText: autosave.type, flush: autosave.flush };
}
