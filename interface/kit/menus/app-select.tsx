import { type KeyboardEvent, type ReactNode, useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { buttonVariantClass } from "../button";
import { classNames } from "../class-names";
import { useAnimatedPresence } from "../dialog/presence";
import { shouldShowListSearch } from "../fields/list-search";
import { useFloatingMenuPosition } from "../floating/use-position";
import { useLayer } from "../layers";
import { RdIcon } from "../rd-icon";
import { AppSelectMenu } from "./app-select-menu";
import {
  enabledSelectOptions,
  filterSelectGroups,
  filterSelectOptions,
  flattenSelectOptions,
  resolveSelectSearchKeyAction,
  resolveSelectTriggerKeyAction,
  type SelectOption,
  type SelectOptionGroup,
} from "./select-options";
import { optionId, useCombobox } from "./use-combobox";
import "../button.css";
import "../chip.css";
import "./select.css";

const SELECT_MENU_MIN_WIDTH = 200;

interface AppSelectProps {
  value: string;
  onChange: (value: string) => void;
  options?: readonly SelectOption[];
  groups?: readonly SelectOptionGroup[];
  placeholder?: string;
  disabled?: boolean;
  className?: string;
  size?: "sm" | "md";
  /** Defaults to true for long lists. */
  searchable?: boolean;
  leading?: ReactNode;
  /** Shown below the selected option's label. */
  description?: ReactNode;
  /** Shows the placeholder for an empty value, even if there is an option for it. */
  emptyShowsPlaceholder?: boolean;
  menuMinWidth?: number;
  id?: string;
  "aria-label"?: string;
  "aria-describedby"?: string;
  "aria-invalid"?: boolean;
}

/** Lets the user choose one of several values. */
export function AppSelect({
  value,
  onChange,
  options = [],
  groups = [],
  placeholder,
  disabled = false,
  className,
  size = "md",
  searchable,
  leading,
  description,
  emptyShowsPlaceholder = false,
  menuMinWidth = SELECT_MENU_MIN_WIDTH,
  ...trigger
}: AppSelectProps) {
  const { t } = useTranslation();
  const rootRef = useRef<HTMLDivElement>(null);
  const triggerRef = useRef<HTMLButtonElement>(null);
  const menuRef = useRef<HTMLDivElement>(null);
  const [open, setOpen] = useState(false);
  const [query, setQuery] = useState("");
  const { mounted, exiting } = useAnimatedPresence(open);
  const position = useFloatingMenuPosition(mounted, triggerRef, undefined, menuMinWidth);

  const all = flattenSelectOptions(options, groups);
  const shownGroups = filterSelectGroups(groups, query);
  const shown = groups.length > 0 ? flattenSelectOptions([], shownGroups) : filterSelectOptions(options, query);
  const enabled = enabledSelectOptions(shown);
  const { list, setActiveIndex, move, textareaProps } = useCombobox({
    ids: enabled.map((option) => option.value),
    firstIndex: -1,
    onSelect: (index) => choose(enabled[index]),
  });
  const active = enabled[list.activeIndex];
  const selected = emptyShowsPlaceholder && value === "" ? undefined : all.find((option) => option.value === value);

  const close = () => setOpen(false);
  // Reset the filter and the active option when opening. Doing it on closing would change the list while it fades out.
  const show = () => {
    setQuery("");
    setActiveIndex(-1);
    setOpen(true);
  };
  const closeAndFocus = () => {
    close();
    triggerRef.current?.focus();
  };
  function choose(option: SelectOption | undefined) {
    if (option && !option.disabled) {
      onChange(option.value);
      // The filter field has the focus and is about to be removed.
      closeAndFocus();
    }
  }
  const actions = {
    open: show,
    close: closeAndFocus,
    toggle: open ? close : show,
    confirm: () => choose(active),
    "clear-query": () => setQuery(""),
    "move-down": () => move("next"),
    "move-up": () => move("prev"),
  };
  // Ctrl with a key is meant for the form. During text composition, keys belong to the text.
  const perform = (event: KeyboardEvent, action: keyof typeof actions | null) => {
    if (action && !event.ctrlKey && !event.metaKey && !event.nativeEvent.isComposing) {
      event.preventDefault();
      actions[action]();
    }
  };

  useLayer(open, { elements: [rootRef, menuRef], onEscape: close, onOutsidePress: close });

  const activeId = open ? textareaProps["aria-activedescendant"] : undefined;
  return (
    <div ref={rootRef} className={classNames("app-select", className)}>
      <button
        {...trigger}
        ref={triggerRef}
        type="button"
        className={classNames(
          "ui-btn",
          `ui-btn--${buttonVariantClass("secondary")}`,
          size === "sm" && "ui-btn--sm",
          "app-select__trigger",
          Boolean(description && selected) && "app-select__trigger--described",
        )}
        role="combobox"
        aria-haspopup="listbox"
        aria-expanded={open}
        aria-controls={open ? list.listId : undefined}
        aria-activedescendant={activeId}
        disabled={disabled}
        onClick={actions.toggle}
        onKeyDown={(event) => perform(event, resolveSelectTriggerKeyAction(event.key, open, Boolean(active)))}
      >
        <AppSelectTriggerValue
          option={selected}
          placeholder={placeholder ?? t("Select…")}
          leading={leading}
          description={description}
        />
        <RdIcon name="down" size="sm" />
      </button>
      {position && (
        <AppSelectMenu
          ref={menuRef}
          listId={list.listId}
          idOf={(option) => optionId(list.listId, enabled.indexOf(option))}
          position={position}
          exiting={exiting}
          label={trigger["aria-label"]}
          groups={groups.length > 0 ? shownGroups : [{ options: shown }]}
          value={value}
          active={active}
          activeId={activeId}
          onChoose={choose}
          search={
            shouldShowListSearch(all.length, searchable)
              ? {
                  query,
                  onChange(text) {
                    setQuery(text);
                    setActiveIndex(0);
                  },
                  onKeyDown: (event) => perform(event, resolveSelectSearchKeyAction(event.key, query !== "")),
                }
              : null
          }
        />
      )}
    </div>
  );
}

interface AppSelectTriggerValueProps extends Pick<AppSelectProps, "leading" | "description"> {
  option: SelectOption | undefined;
  placeholder: string;
}

const AppSelectTriggerValue = ({ option, placeholder, leading, description }: AppSelectTriggerValueProps) => (
  <>
    {leading}
    {option?.color && <i className="ui-dot" style={{ "--dot": option.color }} />}
    {option ? (
      <span className="clip">
        {option.label}
        {description && <small className="app-select__description clip">{description}</small>}
      </span>
    ) : (
      <span className="clip app-select__placeholder">{placeholder}</span>
    )}
  </>
);
