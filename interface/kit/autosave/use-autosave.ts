import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from "react";
import { registerClearableCache } from "../../data/client-caches";
import { onLeaving, registerUnsavedWork } from "../../data/pending-writes";
import { subscribeSessionRecovery } from "../../data/session-buses";
import { type Autosave, type AutosaveRules, createAutosave } from "./autosave";

export interface AutosavedField<Item, Stored> {
  storedOf: (item: Item) => Stored;
  keyOf: (id: string) => string;
  /** By the record's key. */
  kept: Map<string, Autosave<Stored>>;
  sendAll: () => void;
}

/**
 * One text of a kind of record, such as the titles of tasks.
 * What couldn't be saved waits here for the service to be back or its record to be shown again, until the account changes.
 * `keyOf` is for records whose id changes when the service has made them.
 */
export function autosavedField<Item, Stored>(
  storedOf: (item: Item) => Stored,
  keyOf = (id: string) => id,
): AutosavedField<Item, Stored> {
  const kept = new Map<string, Autosave<Stored>>();
  registerClearableCache(() => {
    for (const autosave of kept.values()) {
      autosave.discard();
    }
    kept.clear();
  });
  registerUnsavedWork(() => [...kept.values()].some((autosave) => autosave.isUnsaved()));
  subscribeSessionRecovery(() => {
    for (const autosave of kept.values()) {
      autosave.retry();
    }
  });
  const sendAll = () => {
    for (const autosave of kept.values()) {
      autosave.sendAtOnce();
    }
  };
  return { storedOf, keyOf, kept, sendAll };
}

/** Saves after a pause, and when another record is shown or the editor, the account or the window goes. */
export function useAutosave<Item extends { id: string }, Stored>(
  { storedOf, keyOf, kept, sendAll }: AutosavedField<Item, Stored>,
  item: Item,
  rules: AutosaveRules<Stored>,
) {
  const key = keyOf(item.id);
  const open = () => ({ key, autosave: kept.get(key) ?? createAutosave(storedOf(item), rules) });
  let [shown, setShown] = useState(open);
  if (shown.key !== key) {
    shown = open();
    setShown(shown);
  }
  const { autosave } = shown;
  const state = useSyncExternalStore(autosave.subscribe, autosave.getState);

  useLayoutEffect(() => autosave.setRules(rules));
  useLayoutEffect(() => autosave.follow(storedOf(item)), [autosave, item, storedOf]);
  useEffect(() => {
    kept.set(key, autosave);
    // For good: a text may still wait when its editor is gone.
    onLeaving(sendAll);
    return () => {
      void autosave.flush().then(() => {
        if (!autosave.isShown() && !autosave.getState().isSaving) {
          kept.delete(key);
        }
      });
    };
  }, [kept, key, autosave, sendAll]);

  return { ...state, setText: autosave.type, flush: autosave.flush, discard: autosave.discard };
}
