import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { isShortcutSuppressedTarget } from "../../base/shortcut-targets";
import { ListSearchField } from "../../kit/fields/list-search-field";
import { IconButton } from "../../kit/icon-button";
import { useTaskSearch, useTaskStoreActions } from "../store/context";

const SEARCH_KEY = "/";

/** Ignores Shift, which many keyboards need for this key. */
const shouldFocusTasksSearch = (event: KeyboardEvent): boolean =>
  event.key === SEARCH_KEY &&
  !(event.metaKey || event.ctrlKey || event.altKey) &&
  !isShortcutSuppressedTarget(event.target);

function useSearchKey(openSearch: () => void): void {
  const open = useEffectEvent(openSearch);
  useEffect(() => {
    const hear = (event: KeyboardEvent) => {
      if (shouldFocusTasksSearch(event)) {
        event.preventDefault();
        open();
      }
    };
    window.addEventListener("keydown", hear);
    return () => window.removeEventListener("keydown", hear);
  }, []);
}

export function TasksBarSearch({ autoFocus = false }: { autoFocus?: boolean }) {
  const { t } = useTranslation();
  const { search } = useTaskSearch();
  const { setSearch } = useTaskStoreActions();
  const inputRef = useRef<HTMLInputElement>(null);
  useSearchKey(() => inputRef.current?.focus());

  return (
    <ListSearchField
      inputRef={inputRef}
      value={search}
      onChange={setSearch}
      placeholder={t("Search tasks")}
      aria-label={t("Search tasks")}
      shortcut={SEARCH_KEY}
      autoFocus={autoFocus}
    />
  );
}

/** A team's bar has less space, so its search is a button until it is used. */
export function TeamTasksSearch() {
  const { t } = useTranslation();
  const { search } = useTaskSearch();
  const [shownBecause, setShownBecause] = useState<"text" | "press" | null>(null);
  const open = () => setShownBecause("press");
  useSearchKey(open);
  if (search !== "" && shownBecause === null) {
    setShownBecause("text");
  }
  return shownBecause ? (
    <TasksBarSearch autoFocus={shownBecause === "press"} />
  ) : (
    <IconButton icon="search" label={t("Search tasks")} title size="md" onClick={open} />
  );
}
