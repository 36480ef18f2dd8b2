import { english } from "@shared/i18n/msg";
import { Fragment, useMemo, useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { classNames } from "../../kit/class-names";
import { filterByQuery, shouldShowListSearch } from "../../kit/fields/list-search";
import { ListSearchField } from "../../kit/fields/list-search-field";
import { FloatingMenu } from "../../kit/floating/floating-menu";
import { useFloatingMenuPosition } from "../../kit/floating/use-position";
import { MenuItem } from "../../kit/menus/menu-item";
import { useRdMenu } from "../../kit/menus/use-rd-menu";
import { RdIcon } from "../../kit/rd-icon";
import { useRowWindow, VIRTUALIZE_THRESHOLD } from "../../kit/rows/use-row-window";

const MENU_MAX_HEIGHT = 300;
const MENU_MIN_WIDTH = 240;

export interface SlotItem {
  id: string;
  title: string;
}

interface MonthAddRowProps {
  label: string;
  options: readonly SlotItem[];
  /** Shown if there are no options at all. */
  emptyLabel: string;
  disabled: boolean;
  onSelect: (id: string) => void;
}

export function MonthAddRow({ label, options, emptyLabel, disabled, onSelect }: MonthAddRowProps) {
  const { t } = useTranslation();
  const menu = useRdMenu();
  const position = useFloatingMenuPosition(menu.mounted, menu.triggerRef, MENU_MAX_HEIGHT, MENU_MIN_WIDTH);
  const [typed, setTyped] = useState("");
  const hasSearch = shouldShowListSearch(options.length);
  // Ignore the typed text while there is no search field.
  const query = hasSearch ? typed : "";
  const visible = useMemo(() => filterByQuery(options, query, ({ title }) => [title]), [options, query]);
  // A menu may only contain items. So the surface around the search field doesn't get the role.
  const { role: _, ...paper } = menu.menuProps;
  const pick = (id: string) => {
    menu.close();
    setTyped("");
    onSelect(id);
  };
  return (
    <div ref={menu.rootRef}>
      <button {...menu.triggerProps} type="button" className="rd-add" disabled={disabled}>
        <RdIcon name="plus" size="sm" />
        {label}
      </button>
      {position && (
        <FloatingMenu
          {...paper}
          ref={menu.menuRef}
          position={position}
          className={classNames("plan-add-menu", menu.menuMotionClass)}
        >
          {hasSearch && (
            <div data-rd-menu-autofocus>
              <ListSearchField
                size="sm"
                value={query}
                onChange={setTyped}
                placeholder={t("Search")}
                aria-label={english(`Search ${label.toLowerCase()}`)}
                // Home and End move the caret in this field, not the focus in the menu.
                onKeyDown={(event) => (event.key === "Home" || event.key === "End") && event.stopPropagation()}
              />
            </div>
          )}
          {visible.length === 0 ? (
            <p className="ui-menu__note" role="status">
              {options.length === 0 ? emptyLabel : t("No matches")}
            </p>
          ) : (
            <div className="plan-add-menu__list">
              <MenuOptions label={label} options={visible} onPick={pick} />
            </div>
          )}
        </FloatingMenu>
      )}
    </div>
  );
}

function MenuOptions({
  label,
  options,
  onPick,
}: {
  label: string;
  options: readonly SlotItem[];
  onPick: (id: string) => void;
}) {
  const listRef = useRef<HTMLDivElement>(null);
  const [focusedId, setFocusedId] = useState<string | null>(null);
  const ids = useMemo(() => options.map(({ id }) => id), [options]);
  // Keyboard focus can only move to rows that are drawn, so always draw the first and last one.
  const keptIds = [ids[0], focusedId, ids.at(-1)];
  const rows = useRowWindow(listRef, { ids, keptIds, enabled: ids.length > VIRTUALIZE_THRESHOLD });
  return (
    <div ref={listRef} role="menu" aria-label={label}>
      {rows.map(({ index, gap }) => {
        const option = options[index];
        return (
          option && (
            <Fragment key={option.id}>
              {gap > 0 && <div style={{ height: gap, overflowAnchor: "none" }} />}
              <MenuItem
                data-index={index}
                title={option.title}
                onFocus={() => setFocusedId(option.id)}
                onClick={() => onPick(option.id)}
              >
                {option.title}
              </MenuItem>
            </Fragment>
          )
        );
      })}
    </div>
  );
}
