import {
  type ClipboardEvent,
  type ComponentProps,
  type KeyboardEvent,
  type RefObject,
  type SyntheticEvent,
  useId,
  useRef,
  useState,
} from "react";
import { flushSync } from "react-dom";
import type { AvatarLookup, MentionUser } from "./people";
import {
  handleMentionSuggestionKeyboard,
  MentionSuggestionList,
  suggestionFieldAria,
  useSuggestionPlace,
} from "./suggestion-list";
import { insertMentionAtRange } from "./text";
import { useMentionSuggestions } from "./use-mention-suggestions";

type Field = HTMLInputElement | HTMLTextAreaElement;

interface MentionTextareaProps
  extends Pick<
    ComponentProps<"textarea">,
    "id" | "className" | "aria-label" | "placeholder" | "maxLength" | "rows" | "readOnly"
  > {
  value: string;
  onChange: (text: string) => void;
  /** Receives the keys that the list of people doesn't use. */
  onKeyDown?: (event: KeyboardEvent<Field>) => void;
  onBlur?: () => void;
  onPaste?: (event: ClipboardEvent) => void;
  inputRef?: RefObject<Field | null>;
  disabled?: boolean;
  multiline?: boolean;
  memberAvatars?: AvatarLookup;
  /** The people who can be mentioned. If left out, the service is searched. */
  mentionScopeUsers?: readonly MentionUser[];
}

/** A text field that suggests people after an "@". */
export function MentionTextarea({
  value,
  onChange,
  onKeyDown,
  onBlur,
  inputRef,
  rows = 1,
  multiline = true,
  memberAvatars,
  mentionScopeUsers,
  ...attributes
}: MentionTextareaProps) {
  const listId = useId();
  const ownRef = useRef<Field | null>(null);
  const fieldRef = inputRef ?? ownRef;
  const [caret, setCaret] = useState<number | null>(null);
  const { range, isOpen, isSearching, results, activeIndex, setActiveIndex, dismiss } = useMentionSuggestions(
    value,
    caret,
    mentionScopeUsers,
  );
  const place = useSuggestionPlace(isOpen, fieldRef, dismiss);

  function selectUser(user: MentionUser | undefined) {
    if (!range || !user) {
      return;
    }
    const { nextText, nextCaret } = insertMentionAtRange(value, range.startIndex, range.endIndex, user.username);
    if (nextText.length > (attributes.maxLength ?? Infinity)) {
      dismiss();
      return;
    }
    // Move the caret behind the name before the user types the next letter.
    flushSync(() => {
      onChange(nextText);
      setCaret(null);
    });
    fieldRef.current?.setSelectionRange(nextCaret, nextCaret);
  }

  function handleKeyDown(event: KeyboardEvent<Field>) {
    const isForList =
      isOpen &&
      !event.nativeEvent.isComposing &&
      handleMentionSuggestionKeyboard({
        key: event.key,
        resultsLength: results.length,
        activeIndex,
        onActiveIndexChange: setActiveIndex,
        onSelect: (index) => selectUser(results[index]),
        onDismiss: dismiss,
      });
    if (isForList) {
      event.preventDefault();
    } else {
      onKeyDown?.(event);
    }
  }

  const followCaret = ({ currentTarget }: SyntheticEvent<Field>) => setCaret(currentTarget.selectionStart);
  const hasList = isOpen && results.length > 0;
  const field = {
    ...attributes,
    ref(element: Field | null) {
      fieldRef.current = element;
    },
    value,
    ...suggestionFieldAria(listId, hasList, activeIndex),
    onChange(event: SyntheticEvent<Field>) {
      followCaret(event);
      onChange(event.currentTarget.value);
    },
    onSelect: followCaret,
    onKeyDown: handleKeyDown,
    onBlur() {
      setCaret(null);
      onBlur?.();
    },
  } as const;

  return (
    <>
      {multiline ? (
        <textarea {...field} rows={rows} />
      ) : (
        <input {...field} role="combobox" aria-expanded={hasList} autoComplete="off" />
      )}
      {place && (
        <MentionSuggestionList
          place={place}
          listId={listId}
          results={results}
          activeIndex={activeIndex}
          isSearching={isSearching}
          memberAvatars={memberAvatars}
          onSelect={selectUser}
        />
      )}
    </>
  );
}
