import type { TeamMember } from "@shared/teams/members";
import { type KeyboardEvent, useId, useRef, useState } from "react";
import { useTranslation } from "../../../base/i18n";
import { classNames } from "../../../kit/class-names";
import { ListSearchField } from "../../../kit/fields/list-search-field";
import { FloatingMenu } from "../../../kit/floating/floating-menu";
import { useFloatingMenuPosition } from "../../../kit/floating/use-position";
import { isSubmitShortcut } from "../../../kit/form-dialog/submit-shortcut";
import { useLayer } from "../../../kit/layers";
import { nextRdMenuIndex } from "../../../kit/menus/menu-keys";
import { RdIcon } from "../../../kit/rd-icon";
import { filterMembersByQuery, resolveTeamMemberPrimaryLabel } from "../members/display";
import { MemberAvatar } from "../members/member-avatar";

const MAX_SUGGESTIONS = 6;

interface ShareAccessPeopleSearchProps {
  candidates: readonly TeamMember[];
  placeholder: string;
  disabled: boolean;
  onAdd: (userId: string) => void;
}

export function ShareAccessPeopleSearch({ candidates, placeholder, disabled, onAdd }: ShareAccessPeopleSearchProps) {
  const { t } = useTranslation();
  const listId = useId();
  const rootRef = useRef<HTMLDivElement>(null);
  const listRef = useRef<HTMLDivElement>(null);
  const [query, setQuery] = useState("");
  const [open, setOpen] = useState(false);
  const [wantedIndex, setWantedIndex] = useState(0);
  const suggestions = filterMembersByQuery(candidates, query).slice(0, MAX_SUGGESTIONS);
  const activeIndex = wantedIndex < suggestions.length ? wantedIndex : 0;
  const active = suggestions[activeIndex];
  const shown = open && !disabled && (active !== undefined || query.trim() !== "");
  const position = useFloatingMenuPosition(shown, rootRef);
  useLayer(shown, {
    elements: [rootRef, listRef],
    onEscape: () => setOpen(false),
    onOutsidePress: () => setOpen(false),
  });

  const search = (text: string) => {
    setQuery(text);
    setWantedIndex(0);
    setOpen(true);
  };
  const add = ({ userId }: TeamMember) => {
    onAdd(userId);
    search("");
  };
  const handleKey = (event: KeyboardEvent) => {
    if (event.key === "ArrowDown" || event.key === "ArrowUp") {
      event.preventDefault();
      setOpen(true);
      if (active) {
        setWantedIndex(nextRdMenuIndex(event.key === "ArrowDown" ? "next" : "prev", activeIndex, suggestions.length));
      }
    } else if (event.key === "Enter" && shown && !isSubmitShortcut(event) && !event.nativeEvent.isComposing) {
      event.preventDefault();
      if (active) {
        add(active);
      }
    }
  };

  return (
    <div ref={rootRef}>
      <ListSearchField
        role="combobox"
        aria-label={t("Add people")}
        aria-autocomplete="list"
        aria-expanded={shown && active !== undefined}
        aria-controls={shown && active ? listId : undefined}
        aria-activedescendant={shown && active ? `${listId}-${active.userId}` : undefined}
        placeholder={placeholder}
        disabled={disabled}
        value={query}
        onChange={search}
        onFocus={() => setOpen(true)}
        onBlur={() => setOpen(false)}
        onKeyDown={handleKey}
      />
      {position && !active && (
        <FloatingMenu position={position} className="share-access__no-match" role="status">
          {t("No one matches “{{query}}”.", { query: query.trim() })}
        </FloatingMenu>
      )}
      {position && active && (
        <FloatingMenu
          ref={listRef}
          position={position}
          id={listId}
          role="listbox"
          aria-label={t("Teammates")}
          onMouseDown={(event) => event.preventDefault()}
        >
          {suggestions.map((member, index) => {
            const name = resolveTeamMemberPrimaryLabel(member);
            return (
              <button
                key={member.userId}
                id={`${listId}-${member.userId}`}
                type="button"
                role="option"
                tabIndex={-1}
                aria-selected={member === active}
                className={classNames("ui-menu__item", member === active && "is-active")}
                onMouseEnter={() => setWantedIndex(index)}
                onClick={() => add(member)}
              >
                <MemberAvatar name={name} seed={member.userId} avatarUrl={member.user?.avatarUrl} />
                <span className="clip">{name}</span>
                <span className="end">
                  <RdIcon name="plus" size="sm" />
                </span>
              </button>
            );
          })}
        </FloatingMenu>
      )}
    </div>
  );
}
