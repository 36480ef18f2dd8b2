import {
  type ComponentProps,
  Fragment,
  type KeyboardEvent,
  type RefObject,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { bringIntoView } from "../../base/bring-into-view";
import { useTranslation } from "../../base/i18n";
import { Chip } from "../chip";
import { classNames } from "../class-names";
import { popoverMotionClass } from "../dialog/presence";
import { ListSearchField } from "../fields/list-search-field";
import { FloatingMenu } from "../floating/floating-menu";
import type { FloatingMenuPosition } from "../floating/placement";
import { RdIcon } from "../rd-icon";
import { useRowWindow, VIRTUALIZE_THRESHOLD } from "../rows/use-row-window";
import type { SelectOption, SelectOptionGroup } from "./select-options";

interface AppSelectMenuProps {
  ref: RefObject<HTMLDivElement | null>;
  listId: string;
  idOf: (option: SelectOption) => string;
  position: FloatingMenuPosition;
  exiting: boolean;
  label?: string;
  /** A group without a label holds the options that belong to no group. */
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
  idOf,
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
  const count = groups.reduce((sum, { options }) => sum + options.length, 0);
  const drawGroup = ({ label, options }: (typeof groups)[number]) => {
    const rows = <OptionRows {...{ options, count, idOf, value, active, onChoose }} />;
    return label ? (
      // biome-ignore lint/a11y/useSemanticElements: a list box can't contain a fieldset
      <div key={label} role="group" aria-label={label}>
        <div className="ui-menu__head" aria-hidden="true">
          {label}
        </div>
        {rows}
      </div>
    ) : (
      <Fragment key="">{rows}</Fragment>
    );
  };
  return (
    <FloatingMenu
      ref={ref}
      position={position}
      className={classNames("app-select__menu--portal", popoverMotionClass(exiting))}
      inert={exiting}
    >
      {search && <FilterField {...search} listId={listId} activeId={activeId} />}
      {count === 0 ? (
        <p className="app-select__empty" role="status">
          {t("No matches")}
        </p>
      ) : (
        <div className="app-select__list" id={listId} role="listbox" aria-label={label ?? t("Options")}>
          {groups.map(drawGroup)}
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

interface OptionRowsProps extends Pick<AppSelectMenuProps, "idOf" | "value" | "active" | "onChoose"> {
  options: readonly SelectOption[];
  /** Counts all groups. */
  count: number;
}

/** The options of one group. Long lists only draw the visible ones. */
function OptionRows({ options, count, idOf, value, active, onChoose }: OptionRowsProps) {
  const ref = useRef<HTMLDivElement>(null);
  const enabled = count > VIRTUALIZE_THRESHOLD;
  const ids = useMemo(() => options.map((option) => option.value), [options]);
  const rows = useRowWindow(ref, { ids, enabled, keptIds: [value, active?.value] });
  // Until the rows are measured, the selected one's position is an estimate, and scrolling there would be wrong.
  const [isMeasured, setMeasured] = useState(!enabled);
  useLayoutEffect(() => setMeasured(true), []);
  return (
    <div ref={ref}>
      {rows.map(({ index, gap }) => {
        const option = options[index];
        return (
          option && (
            <Fragment key={option.value}>
              {gap > 0 && <div style={{ height: gap, overflowAnchor: "none" }} />}
              <OptionRow
                id={idOf(option)}
                data-index={index}
                aria-posinset={index + 1}
                aria-setsize={options.length}
                option={option}
                selected={option.value === value}
                active={option === active}
                canScroll={isMeasured}
                onChoose={onChoose}
              />
            </Fragment>
          )
        );
      })}
    </div>
  );
}

interface OptionRowProps extends Pick<ComponentProps<"button">, "id" | "aria-posinset" | "aria-setsize"> {
  option: SelectOption;
  selected: boolean;
  active: boolean;
  canScroll: boolean;
  onChoose: (option: SelectOption) => void;
}

function OptionRow({ option, selected, active, canScroll, onChoose, ...place }: OptionRowProps) {
  const ref = useRef<HTMLButtonElement>(null);
  const atHand = active || selected;
  useEffect(() => {
    if (atHand && canScroll) {
      bringIntoView(ref.current);
    }
  }, [atHand, canScroll]);
  return (
    <button
      {...place}
      ref={ref}
      type="button"
      className={classNames("ui-menu__item", atHand && "is-active")}
      role="option"
      aria-selected={selected}
      disabled={option.disabled}
      tabIndex={-1}
      // Keeps the focus on the button or the filter field, which handle the keys.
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
