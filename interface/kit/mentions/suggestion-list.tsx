import { clamp } from "@shared/common/clamp";
import { resolveUserHandle, resolveUserPrimaryLabel } from "@shared/teams/people";
import { type ComponentProps, Fragment, type ReactNode, type RefObject, useRef } from "react";
import { createPortal } from "react-dom";
import { useTranslation } from "../../base/i18n";
import { Avatar } from "../avatar";
import { classNames } from "../class-names";
import { OWN_EVENTS } from "../floating/own-events";
import { useFloatingMenuPosition } from "../floating/use-position";
import { useLayer } from "../layers";
import { nextRdMenuIndex } from "../menus/menu-keys";
import { type OptionList, optionProps } from "../menus/use-combobox";
import { Spinner } from "../states/spinner";
import type { AvatarLookup, MentionUser } from "./people";
import "../floating/popover.css";
import "../menus/menu.css";
import "./mentions.css";

const MENU_MIN_WIDTH = 280;
const MENU_MAX_WIDTH = 360;
const LOOK = { ...OWN_EVENTS, className: "ui-menu ui-floating mention-menu" };

type SuggestionPlace = Pick<ComponentProps<"div">, "ref" | "style">;

/** The position of the list below its field, as props. Null while it is closed. */
export function useSuggestionPlace(
  isOpen: boolean,
  fieldRef: RefObject<HTMLElement | null>,
  onOutsidePress: () => void,
): SuggestionPlace | null {
  const ref = useRef<HTMLDivElement>(null);
  const position = useFloatingMenuPosition(isOpen, fieldRef, undefined, MENU_MIN_WIDTH);
  useLayer(isOpen, { elements: [fieldRef, ref], onOutsidePress });
  if (!position) {
    return null;
  }
  const { top, left, width, maxHeight, transform } = position;
  return { ref, style: { top, left, maxHeight, transform, width: clamp(width, MENU_MIN_WIDTH, MENU_MAX_WIDTH) } };
}

export interface SuggestionRow {
  id: string;
  label: string;
  hint?: string | undefined;
  icon?: ReactNode;
  /** Shown at the end of the row, in place of a hint. */
  end?: ReactNode;
  /** The heading for neighbouring rows with the same group. */
  group?: string;
}

interface SuggestionListProps extends SuggestionPlace {
  list: OptionList;
  label: string;
  rows: readonly SuggestionRow[];
}

/** Suggestions for a text field. The focus stays in the field. */
export const SuggestionList = ({ list, label, rows, ...place }: SuggestionListProps) =>
  createPortal(
    <div
      {...place}
      {...LOOK}
      id={list.listId}
      role="listbox"
      aria-label={label}
      onMouseDownCapture={(event) => event.preventDefault()}
    >
      {rows.map((row, index) => (
        <Fragment key={row.id}>
          {row.group !== rows[index - 1]?.group && (
            <p className="ui-menu__head" aria-hidden="true">
              {row.group}
            </p>
          )}
          <button
            {...optionProps(list, index)}
            type="button"
            className={classNames("ui-menu__item", index === list.activeIndex && "is-active")}
          >
            {row.icon}
            <span className="clip">{row.label}</span>
            {row.hint ? <span className="end">{row.hint}</span> : row.end}
          </button>
        </Fragment>
      ))}
    </div>,
    document.body,
  );

interface MentionSuggestionListProps {
  list: OptionList;
  place: SuggestionPlace;
  results: readonly MentionUser[];
  isSearching: boolean;
  memberAvatars?: AvatarLookup;
}

/** A list of people. */
export function MentionSuggestionList({
  place,
  results,
  isSearching,
  memberAvatars,
  list,
}: MentionSuggestionListProps) {
  const { t } = useTranslation();
  if (results.length === 0) {
    return createPortal(
      <div {...place} {...LOOK}>
        <p className="mention-menu__status" role="status">
          {isSearching && <Spinner size="sm" />}
          {isSearching ? t("Searching…") : t("No matching users")}
        </p>
      </div>,
      document.body,
    );
  }
  const rows = results.map(({ id, displayName, username, avatarUrl }) => ({
    id,
    label: resolveUserPrimaryLabel(displayName, username),
    hint: resolveUserHandle(username),
    icon: (
      <Avatar
        size="xs"
        id={id}
        name={displayName}
        username={username}
        avatarUrl={avatarUrl ?? memberAvatars?.get(id)}
      />
    ),
  }));
  return <SuggestionList {...place} list={list} label={t("Mention suggestions")} rows={rows} />;
}

interface MentionKey {
  key: string;
  resultsLength: number;
  activeIndex: number;
  onActiveIndexChange: (index: number) => void;
  onSelect: (index: number) => void;
  onDismiss: () => void;
}

/** Returns whether the list has used the key. */
export function handleMentionSuggestionKeyboard({ key, resultsLength, activeIndex, ...on }: MentionKey): boolean {
  if (key === "Escape") {
    on.onDismiss();
  } else if (resultsLength === 0) {
    return false;
  } else if (key === "ArrowDown") {
    on.onActiveIndexChange(nextRdMenuIndex("next", activeIndex, resultsLength));
  } else if (key === "ArrowUp") {
    on.onActiveIndexChange(nextRdMenuIndex("prev", activeIndex, resultsLength));
  } else if (key === "Enter" || key === "Tab") {
    on.onSelect(Math.max(0, activeIndex));
  } else {
    return false;
  }
  return true;
}
