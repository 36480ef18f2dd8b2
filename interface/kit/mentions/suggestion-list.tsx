import { clamp } from "@shared/common/clamp";
import { resolveUserHandle, resolveUserPrimaryLabel } from "@shared/teams/people";
import { type ComponentProps, Fragment, type ReactNode, type RefObject, useRef } from "react";
import { createPortal } from "react-dom";
import { bringIntoView } from "../../base/bring-into-view";
import { useTranslation } from "../../base/i18n";
import { Avatar } from "../avatar";
import { classNames } from "../class-names";
import { OWN_EVENTS } from "../floating/own-events";
import { useFloatingMenuPosition } from "../floating/use-position";
import { useLayer } from "../layers";
import { Spinner } from "../states/spinner";
import type { AvatarLookup, MentionUser } from "./people";
import "../floating/popover.css";
import "../menus/menu.css";
import "./mentions.css";

const MENU_MIN_WIDTH = 280;
const MENU_MAX_WIDTH = 360;
const LOOK = { ...OWN_EVENTS, className: "ui-menu ui-floating mention-menu" };

export const mentionOptionId = (listId: string, index: number): string => `${listId}-option-${index}`;

export const suggestionFieldAria = (listId: string, hasList: boolean, activeIndex: number) =>
  ({
    "aria-autocomplete": "list",
    "aria-controls": hasList ? listId : undefined,
    "aria-activedescendant": hasList && activeIndex >= 0 ? mentionOptionId(listId, activeIndex) : undefined,
  }) as const;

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
  hint?: string;
  icon?: ReactNode;
  /** The heading for neighbouring rows with the same group. */
  group?: string;
}

interface SuggestionListProps extends SuggestionPlace {
  listId: string;
  label: string;
  rows: readonly SuggestionRow[];
  /** -1 if no row is active. */
  activeIndex: number;
  onHover?: (index: number) => void;
  onSelect: (index: number) => void;
}

/** Suggestions for a text field. The focus stays in the field. */
export const SuggestionList = ({
  listId,
  label,
  rows,
  activeIndex,
  onHover,
  onSelect,
  ...place
}: SuggestionListProps) =>
  createPortal(
    <div
      {...place}
      {...LOOK}
      id={listId}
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
            ref={index === activeIndex ? bringIntoView : undefined}
            id={mentionOptionId(listId, index)}
            type="button"
            role="option"
            tabIndex={-1}
            aria-selected={index === activeIndex}
            className={classNames("ui-menu__item", index === activeIndex && "is-active")}
            onMouseMove={() => index !== activeIndex && onHover?.(index)}
            onClick={() => onSelect(index)}
          >
            {row.icon}
            <span className="clip">{row.label}</span>
            {row.hint && <span className="end">{row.hint}</span>}
          </button>
        </Fragment>
      ))}
    </div>,
    document.body,
  );

interface MentionSuggestionListProps extends Pick<SuggestionListProps, "listId" | "activeIndex"> {
  onSelect: (user: MentionUser) => void;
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
  onSelect,
  ...list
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
  const select = (index: number) => {
    const user = results[index];
    if (user) {
      onSelect(user);
    }
  };
  return <SuggestionList {...place} {...list} onSelect={select} label={t("Mention suggestions")} rows={rows} />;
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
    on.onActiveIndexChange((activeIndex + 1) % resultsLength);
  } else if (key === "ArrowUp") {
    on.onActiveIndexChange((activeIndex > 0 ? activeIndex : resultsLength) - 1);
  } else if (key === "Enter" || key === "Tab") {
    on.onSelect(Math.max(0, activeIndex));
  } else {
    return false;
  }
  return true;
}
