import { useState } from "react";
import { useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { readScopedStorageItem, writeScopedStorageItem } from "../../data/scoped-storage";

const HOME_VIEW_MODE_KEY = "tarnivex:home-view-mode";

export type HomeViewMode = "list" | "widgets";

const DEFAULT_HOME_VIEW_MODE: HomeViewMode = "list";

const parseHomeViewMode = (raw: string | null) => (raw === "list" || raw === "widgets" ? raw : undefined);

const resolveHomeViewMode = (urlValue: string | null, storedValue: string | null): HomeViewMode =>
  parseHomeViewMode(urlValue) ?? parseHomeViewMode(storedValue) ?? DEFAULT_HOME_VIEW_MODE;

const parseHomeEditFlag = (raw: string | null) => raw === "1" || raw === "true";

/** The address can select a view, but only `setView` changes the stored one. */
export function useHomeViewMode() {
  const [params] = useSearchParams();
  const write = useAddressWriter();
  const [stored, setStored] = useState(() => readScopedStorageItem(HOME_VIEW_MODE_KEY));
  const view = resolveHomeViewMode(params.get("view"), stored);
  return {
    view,
    editing: view === "widgets" && parseHomeEditFlag(params.get("edit")),
    setView(next: HomeViewMode) {
      writeScopedStorageItem(HOME_VIEW_MODE_KEY, next);
      setStored(next);
      write((address) => withParams(address.params, { view: next, edit: null }));
    },
    setEditing: (next: boolean) => write((address) => withParams(address.params, { edit: next ? "1" : null })),
  };
}
