import { type KeyboardEvent, type RefObject, useEffect, useRef } from "react";
import { bringIntoView } from "../../base/bring-into-view";
import { useTranslation } from "../../base/i18n";
import { Chip } from "../chip";
import { classNames } from "../class-names";
import { popoverMotionClass } from "../dialog/presence";
import { ListSearchField } from "../fields/list-search-field";
import { FloatingMenu } from "../floating/floating-menu";
import type { FloatingMenuPosition } from "../floating/placement";
import { RdIcon } from "../rd-icon";
import type { SelectOption, SelectOptionGroup } from "./select-options";

interface AppSelectMenuProps {
  ref: RefObject<HTMLDivElement | null>;
  listId: string;
  position: FloatingMenuPosition;
  exiting: boolean;
  label?: string;
  /** One without a label holds the options that stand in no group. */
  groups: readonly (Partial<SelectOptionGroup> & Pick<SelectOptionGroup, "options">)[];
  value: string;
  active: SelectOption | undefined;
  activeId: string | undefined;
  onChoose: (option: SelectOption) => void;
  search: {
    query: string;
    onChange: (text: string) => void;
    onKeyDown: (event: KeyboardEvent<HTMLInputElement>) => void;
  } | null;
}

export function AppSelectMenu({
  ref,
  listId,
  position,
  exiting,
  label,
  groups,
  value,
  active,
  activeId,
  onChoose,
  search,
}: AppSelectMenuProps) {
  const { t } = useTranslation();
  let index = 0;
  const drawOption = (option: SelectOption) => (
    <OptionRow
      key={option.value}
      id={`${listId}-${index++}`}
      option={option}
      selected={option.value === value}
      active={option === active}
      onChoose={onChoose}
    />
  );
  return (
    <FloatingMenu
      ref={ref}
      position={position}
      className={classNames("app-select__menu--portal", popoverMotionClass(exiting))}
    >
      {search && <FilterField {...search} listId={listId} activeId={activeId} />}
      {groups.every(({ options }) => options.length === 0) ? (
        <p className="app-select__empty" role="status">
          {t("No matches")}
        </p>
      ) : (
        <div className="app-select__list" id={listId} role="listbox" aria-label={label ?? t("Options")}>
          {groups.map((group) =>
            group.label ? (
              // biome-ignore lint/a11y/useSemanticElements: a list box holds groups, not sets of fields
              <div key={group.label} role="group" aria-label={group.label}>
                <div className="ui-menu__head" aria-hidden="true">
                  {group.label}
                </div>
                {group.options.map(drawOption)}
              </div>
            ) : (
              group.options.map(drawOption)
            ),
          )}
        </div>
      )}
    </FloatingMenu>
  );
}

interface FilterFieldProps extends NonNullable<AppSelectMenuProps["search"]> {
  listId: string;
  activeId: string | undefined;
}

function FilterField({ query, listId, activeId, ...field }: FilterFieldProps) {
  const { t } = useTranslation();
  const inputRef = useRef<HTMLInputElement>(null);
  useEffect(() => {
    const frame = requestAnimationFrame(() => inputRef.current?.focus());
    return () => cancelAnimationFrame(frame);
  }, []);
  return (
    <ListSearchField
      {...field}
      inputRef={inputRef}
      value={query}
      size="sm"
      className="app-select__search"
      placeholder={t("Search…")}
      aria-label={t("Filter options")}
      aria-controls={listId}
      aria-activedescendant={activeId}
    />
  );
}

interface OptionRowProps {
  id: string;
  option: SelectOption;
  selected: boolean;
  active: boolean;
  onChoose: (option: SelectOption) => void;
}

function OptionRow({ id, option, selected, active, onChoose }: OptionRowProps) {
  const ref = useRef<HTMLButtonElement>(null);
  const atHand = active || selected;
  useEffect(() => {
    if (atHand) {
      bringIntoView(ref.current);
    }
  }, [atHand]);
  return (
    <button
      ref={ref}
      id={id}
      type="button"
      className={classNames("ui-menu__item", atHand && "is-active")}
      role="option"
      aria-selected={selected}
      disabled={option.disabled}
      tabIndex={-1}
      // The focus stays with the button or the filter field, which hear the keys.
      onMouseDown={(event) => event.preventDefault()}
      onClick={() => onChoose(option)}
    >
      <OptionLabel option={option} />
      {selected && (
        <span className="end">
          <RdIcon name="check" size="sm" />
        </span>
      )}
    </button>
  );
}

const OptionLabel = ({ option: { color, label, badge } }: { option: SelectOption }) => (
  <>
    {color && <i className="ui-dot" style={{ "--dot": color }} />}
    <span className="clip">{label}</span>
    {badge && <Chip>{badge}</Chip>}
  </>
);
