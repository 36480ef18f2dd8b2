import { clamp } from "@shared/common/clamp";
import { type KeyboardEvent, useId, useState } from "react";
import { bringIntoView } from "../../base/bring-into-view";
import { nextRdMenuIndex } from "./menu-keys";

/** What the rows of a list need to know. */
export interface OptionList {
  listId: string;
  /** -1 if no option is active. */
  activeIndex: number;
  onSelect: (index: number) => void;
  /** Makes an option active. */
  onHover?: ((index: number) => void) | undefined;
  /** The pointer has chosen the active option. The list must not scroll under it. */
  isPointed?: boolean;
}

export const optionId = (listId: string, index: number): string => `${listId}-option-${index}`;

export const optionProps = ({ listId, activeIndex, onSelect, onHover, isPointed }: OptionList, index: number) =>
  ({
    id: optionId(listId, index),
    role: "option",
    tabIndex: -1,
    "aria-selected": index === activeIndex,
    ref: index === activeIndex && !isPointed ? bringIntoView : undefined,
    onMouseMove: () => index !== activeIndex && onHover?.(index),
    onClick: () => onSelect(index),
  }) as const;

interface ComboboxSettings {
  /** The ids of the shown options, from the top. Empty while the list is closed. */
  ids: readonly string[];
  onSelect: (index: number) => void;
  /** What the options are found by. When it changes, the first option is active again. */
  search?: string | null | undefined;
  /** The option that is active at first, and so the one that Enter takes. -1 for none. */
  firstIndex?: number;
  /** Whether the arrow keys continue at the other end. */
  wraps?: boolean;
  /** For lists without an option that is active but not selected. */
  selectsByMoving?: boolean;
}

interface ActiveOption {
  search: ComboboxSettings["search"];
  index: number;
  /** Known once the option has been drawn as active. */
  id?: string;
  isPointed?: boolean;
}

/**
 * A list of options that is operated from a text field, or from the list itself. The focus stays there, and screen
 * readers follow the active option.
 */
export function useCombobox({
  ids,
  onSelect,
  search,
  firstIndex = 0,
  wraps = true,
  selectsByMoving = false,
}: ComboboxSettings) {
  const listId = useId();
  const [last, setActive] = useState<ActiveOption>({ search, index: firstIndex });
  const active: ActiveOption = last.search === search ? last : { search, index: firstIndex };
  // Further results can arrive above the active option. It stays active, because Enter may be on its way.
  const keptIndex = active.id === undefined ? -1 : ids.indexOf(active.id);
  const activeIndex = keptIndex === -1 ? Math.min(active.index, ids.length - 1) : keptIndex;
  const id = ids[activeIndex];
  if (active !== last || (id !== undefined && id !== active.id)) {
    setActive(id === undefined ? active : { ...active, index: activeIndex, id });
  }

  const setActiveIndex = (index: number) => setActive({ search, index });
  function move(step: "next" | "prev") {
    const index = wraps
      ? nextRdMenuIndex(step, activeIndex, ids.length)
      : clamp(activeIndex + (step === "next" ? 1 : -1), 0, ids.length - 1);
    setActiveIndex(index);
    if (selectsByMoving) {
      onSelect(index);
    }
  }

  /** Returns whether the list has used the key. */
  function takeKey(event: KeyboardEvent): boolean {
    const { key } = event;
    if (event.nativeEvent.isComposing || ids.length === 0) {
      return false;
    }
    if (key === "ArrowDown" || key === "ArrowUp") {
      move(key === "ArrowDown" ? "next" : "prev");
    } else if (key === "Enter" && activeIndex !== -1) {
      onSelect(activeIndex);
    } else {
      return false;
    }
    event.preventDefault();
    return true;
  }

  const isShown = ids.length > 0;
  const activeProps = { "aria-activedescendant": activeIndex === -1 ? undefined : optionId(listId, activeIndex) };
  const textareaProps = {
    ...activeProps,
    "aria-autocomplete": "list",
    "aria-controls": isShown ? listId : undefined,
  } as const;
  const list: OptionList = {
    listId,
    activeIndex,
    onSelect,
    onHover: selectsByMoving ? undefined : (index) => setActive({ search, index, isPointed: true }),
    isPointed: active.isPointed ?? false,
  };
  return {
    list,
    setActiveIndex,
    move,
    takeKey,
    textareaProps,
    inputProps: { ...textareaProps, role: "combobox", "aria-expanded": isShown, autoComplete: "off" } as const,
    /** For a list without a text field. It also needs its role. */
    listboxProps: { ...activeProps, id: listId, tabIndex: 0, onKeyDown: takeKey } as const,
  };
}
