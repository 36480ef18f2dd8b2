import { resolveUserHandle, resolveUserPrimaryLabel } from "@shared/teams/people";
import type { ComponentProps } from "react";
import { bringIntoView } from "../../base/bring-into-view";
import { useTranslation } from "../../base/i18n";
import { Avatar } from "../avatar";
import { classNames } from "../class-names";
import { OWN_EVENTS } from "../floating/own-events";
import { Spinner } from "../states/spinner";
import type { AvatarLookup, MentionUser } from "./people";
import "../floating/popover.css";
import "../menus/menu.css";
import "./mentions.css";

export const mentionOptionId = (listId: string, index: number): string => `${listId}-option-${index}`;

interface MentionSuggestionListProps extends Pick<ComponentProps<"div">, "ref" | "style"> {
  listId: string;
  results: readonly MentionUser[];
  /** -1 for none. */
  activeIndex: number;
  isSearching: boolean;
  memberAvatars?: AvatarLookup;
  onSelect: (user: MentionUser) => void;
}

/** The people to choose from. The focus stays in the field all along. */
export function MentionSuggestionList({
  listId,
  results,
  activeIndex,
  isSearching,
  memberAvatars,
  onSelect,
  ...menu
}: MentionSuggestionListProps) {
  const { t } = useTranslation();
  const look = { ...menu, ...OWN_EVENTS, className: "ui-menu ui-floating mention-menu" };
  if (results.length === 0) {
    return (
      <div {...look}>
        <p className="mention-menu__status" role="status">
          {isSearching && <Spinner size="sm" />}
          {isSearching ? t("Searching…") : t("No matching users")}
        </p>
      </div>
    );
  }
  return (
    <div
      {...look}
      id={listId}
      role="listbox"
      aria-label={t("Mention suggestions")}
      onMouseDownCapture={(event) => event.preventDefault()}
    >
      {results.map((user, index) => (
        <button
          key={user.id}
          ref={index === activeIndex ? bringIntoView : undefined}
          id={mentionOptionId(listId, index)}
          type="button"
          role="option"
          tabIndex={-1}
          aria-selected={index === activeIndex}
          className={classNames("ui-menu__item", index === activeIndex && "is-active")}
          onClick={() => onSelect(user)}
        >
          <Avatar
            size="xs"
            id={user.id}
            name={user.displayName}
            username={user.username}
            avatarUrl={user.avatarUrl ?? memberAvatars?.get(user.id)}
          />
          <span className="clip">{resolveUserPrimaryLabel(user.displayName, user.username)}</span>
          <span className="end">{resolveUserHandle(user.username)}</span>
        </button>
      ))}
    </div>
  );
}

interface MentionKey {
  key: string;
  resultsLength: number;
  activeIndex: number;
  onActiveIndexChange: (index: number) => void;
  onSelect: (index: number) => void;
  onDismiss: () => void;
}

/** Answers whether the key was the list's. */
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
