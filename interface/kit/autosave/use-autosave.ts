import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from "react";
import { registerClearableCache } from "../../data/client-caches";
import { onLeaving, registerUnsavedWork } from "../../data/pending-writes";
import { subscribeSessionRecovery } from "../../data/session-buses";
import { type Autosave, type AutosaveRules, createAutosave } from "./autosave";

export interface AutosavedField<Item, Stored> {
  storedOf: (item: Item) => Stored;
  keyOf: (id: string) => string;
  /** The texts that are open or unsaved, by the record's key. */
  kept: Map<string, Autosave<Stored>>;
  sendAll: () => void;
}

/**
 * One text of a kind of record, such as a task's title. Text that could not be saved is kept until the service is back,
 * its record is shown again, or the account changes. Pass `keyOf` if a record's id changes once it is created on the
 * service.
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
      autosave.recover();
    }
  });
  const sendAll = () => {
    for (const autosave of kept.values()) {
      autosave.sendAtOnce();
    }
  };
  return { storedOf, keyOf, kept, sendAll };
}

/** Saves after a pause in typing, and when another record is shown, the editor closes or the user leaves. */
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
    // Never unregistered, because unsaved text may outlast its editor.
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
