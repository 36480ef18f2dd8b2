import { type ClipboardEvent, type ComponentProps, type KeyboardEvent, useId, useRef, useState } from "react";
import { bringIntoView } from "../../base/bring-into-view";
import { useTranslation } from "../../base/i18n";
import { MemberAvatar } from "../../core/teams/members/member-avatar";
import { classNames } from "../../kit/class-names";
import { FloatingMenu } from "../../kit/floating/floating-menu";
import { useFloatingMenuPosition } from "../../kit/floating/use-position";
import { useLayer } from "../../kit/layers";
import { nextRdMenuIndex } from "../../kit/menus/menu-keys";
import { Spinner } from "../../kit/states/spinner";
import { useReturningFocus } from "../../kit/use-returning-focus";
import { RemovableChip } from "./removable-chip";
import {
  type InviteSelection,
  inviteSelectionEmail,
  inviteSelectionFromEmail,
  inviteSelectionFromUser,
  inviteSelectionLabel,
  inviteSelectionsFromPaste,
  mergeInviteSelections,
  removeInviteSelection,
} from "./selections";
import { MIN_QUERY_LENGTH, useInviteUserSearch } from "./use-invite-user-search";
import "./invite-user-combobox.css";

const DRAFT_DELIMITERS = [",", ";", " ", "Tab"];

interface InviteUserComboboxProps extends Pick<ComponentProps<"input">, "id" | "aria-describedby" | "aria-invalid"> {
  teamId: string;
  selected: readonly InviteSelection[];
  onSelectedChange: (selected: readonly InviteSelection[]) => void;
  placeholder: string;
  disabled: boolean;
  excludedEmails: readonly string[];
  excludedUserIds: ReadonlySet<string>;
}

export function InviteUserCombobox(props: InviteUserComboboxProps) {
  const { teamId, selected, onSelectedChange, placeholder, disabled, excludedEmails, excludedUserIds, ...input } =
    props;
  const { t } = useTranslation();
  const listId = useId();
  const rootRef = useRef<HTMLDivElement>(null);
  const inputRef = useRef<HTMLInputElement>(null);
  const listRef = useRef<HTMLDivElement>(null);
  const [query, setQuery] = useState("");
  const [isOpen, setOpen] = useState(false);
  // Stored as an id, so that new results don't change which person is highlighted.
  const [activeId, setActiveId] = useState<string | null>(null);
  const { results, isSearching, searchError } = useInviteUserSearch({
    teamId,
    query,
    enabled: !disabled,
    excludedEmails: new Set([...excludedEmails, ...selected.flatMap((person) => inviteSelectionEmail(person) ?? [])]),
    excludedUserIds: new Set([...excludedUserIds, ...selected.map(({ id }) => id)]),
  });
  const isShown = isOpen && !disabled && query.trim().length >= MIN_QUERY_LENGTH;
  const options = isShown ? results : [];
  const activeIndex = options.findIndex(({ id }) => id === activeId);
  const position = useFloatingMenuPosition(isShown, rootRef);
  const close = () => setOpen(false);
  useLayer(isShown, { elements: [rootRef, listRef], onEscape: close, onOutsidePress: close });
  useReturningFocus(inputRef, disabled);

  function type(text: string) {
    setQuery(text);
    setActiveId(null);
    setOpen(true);
  }
  function add(...people: InviteSelection[]) {
    onSelectedChange(people.reduce<readonly InviteSelection[]>(mergeInviteSelections, selected));
    type("");
  }

  const typed = inviteSelectionFromEmail(query);
  function handleKey(event: KeyboardEvent) {
    const { key } = event;
    if (event.nativeEvent.isComposing) {
      return;
    }
    if (key === "Backspace" && query === "" && selected.length > 0) {
      onSelectedChange(selected.slice(0, -1));
    } else if (DRAFT_DELIMITERS.includes(key) && typed) {
      event.preventDefault();
      add(typed);
    } else if (key === "Enter") {
      event.preventDefault();
      const user = options[activeIndex] ?? (typed ? undefined : options[0]);
      const person = user ? inviteSelectionFromUser(user) : typed;
      if (person) {
        add(person);
      }
    } else if ((key === "ArrowDown" || key === "ArrowUp") && options.length > 0) {
      event.preventDefault();
      const index = nextRdMenuIndex(key === "ArrowDown" ? "next" : "prev", activeIndex, options.length);
      setActiveId(options[index]?.id ?? null);
    }
  }
  function leave() {
    close();
    if (typed && document.body.matches(":active")) {
      // Wait until the pointer is released. Adding a chip can move the clicked button, which would then miss its click.
      window.addEventListener("pointerup", () => add(typed), { once: true, capture: true });
    } else if (typed) {
      add(typed);
    }
  }
  function handlePaste(event: ClipboardEvent) {
    const pasted = inviteSelectionsFromPaste(event.clipboardData.getData("text"));
    if (pasted) {
      event.preventDefault();
      add(...pasted);
    }
  }

  const hasOptions = options.length > 0;
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: pressing beside the input only focuses it
    <div
      ref={rootRef}
      className={classNames("ui-input", "invite-people", disabled && "is-disabled")}
      onMouseDown={(event) => {
        if (event.target !== inputRef.current) {
          event.preventDefault();
          inputRef.current?.focus();
        }
      }}
    >
      {selected.length > 0 && (
        <ul className="removable-chips" aria-label={t("Selected people")}>
          {selected.map((person) => (
            <RemovableChip
              key={person.id}
              label={inviteSelectionLabel(person)}
              icon={<MemberAvatar size="xs" seed={person.id} name={person.username} avatarUrl={person.avatarUrl} />}
              disabled={disabled}
              onRemove={() => {
                onSelectedChange(removeInviteSelection(selected, person.id));
                inputRef.current?.focus();
              }}
            />
          ))}
        </ul>
      )}
      <input
        {...input}
        ref={inputRef}
        role="combobox"
        autoComplete="off"
        spellCheck={false}
        aria-autocomplete="list"
        aria-expanded={hasOptions}
        aria-controls={hasOptions ? listId : undefined}
        aria-activedescendant={activeIndex === -1 ? undefined : `${listId}-${activeId}`}
        placeholder={selected.length > 0 ? t("Add more…") : placeholder}
        disabled={disabled}
        value={query}
        onChange={(event) => type(event.target.value)}
        onFocus={() => setOpen(true)}
        onBlur={leave}
        onKeyDown={handleKey}
        onPaste={handlePaste}
      />
      {position && !hasOptions && (
        <FloatingMenu position={position} className="invite-people__status" role="status">
          {isSearching ? (
            <>
              <Spinner size="sm" />
              <span className="sr">{t("Searching")}</span>
            </>
          ) : (
            (searchError ?? t("No results found"))
          )}
        </FloatingMenu>
      )}
      {position && hasOptions && (
        <FloatingMenu
          ref={listRef}
          position={position}
          id={listId}
          role="listbox"
          aria-multiselectable
          aria-label={t("People")}
          onMouseDown={(event) => event.preventDefault()}
        >
          {options.map((user) => (
            <button
              key={user.id}
              ref={user.id === activeId ? bringIntoView : undefined}
              id={`${listId}-${user.id}`}
              type="button"
              role="option"
              tabIndex={-1}
              aria-selected={user.id === activeId}
              className={classNames("ui-menu__item", user.id === activeId && "is-active")}
              onMouseDown={() => add(inviteSelectionFromUser(user))}
            >
              <MemberAvatar seed={user.id} name={user.username} avatarUrl={user.avatarUrl} />
              <span className="clip">{user.username}</span>
              {user.email && <span className="end clip">{user.email}</span>}
            </button>
          ))}
        </FloatingMenu>
      )}
    </div>
  );
}
