type MenuMove = "next" | "prev" | "first" | "last";

const MENU_KEYS: Readonly<Record<string, MenuMove | "close">> = {
  ArrowDown: "next",
  ArrowUp: "prev",
  Home: "first",
  End: "last",
  Escape: "close",
  Tab: "close",
};

export const resolveRdMenuKey = (key: string): MenuMove | "close" | null => MENU_KEYS[key] ?? null;

/** Wraps around at the ends. -1 if there are no items. */
export function nextRdMenuIndex(move: MenuMove, current: number, count: number): number {
  if (count <= 0) {
    return -1;
  }
  switch (move) {
    case "first":
      return 0;
    case "last":
      return count - 1;
    case "next":
      return current < 0 ? 0 : (current + 1) % count;
    case "prev":
      return current < 0 ? count - 1 : (current - 1 + count) % count;
  }
}

/** Includes disabled radio and checkbox items, because users need to hear what is selected. */
const ITEM_SELECTOR =
  ':is([role="menuitem"]:not([aria-disabled="true"]), [role="menuitemradio"], [role="menuitemcheckbox"]):not(:disabled)';

export const enabledMenuItems = (menu: Element): HTMLElement[] => [
  ...menu.querySelectorAll<HTMLElement>(ITEM_SELECTOR),
];

/** False if the chosen action has moved the focus elsewhere. */
export const isFocusLeftByMenu = (): boolean =>
  document.activeElement?.matches('body, [role="menu"], [role="menu"] *') ?? true;

/** Returns whether the key has moved the focus. */
export const moveMenuFocus = (menu: Element, key: string): boolean => moveFocusAmong(enabledMenuItems(menu), key);

export function moveFocusAmong(items: readonly HTMLElement[], key: string): boolean {
  const move = resolveRdMenuKey(key);
  if (!move || move === "close") {
    return false;
  }
  const current = items.findIndex((item) => item.matches(":focus"));
  items[nextRdMenuIndex(move, current, items.length)]?.focus();
  return true;
}
