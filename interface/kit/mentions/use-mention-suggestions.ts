import { useEffect, useState } from "react";
import { debouncedSearchMentionUsers, filterMentionUsers, MENTION_MIN_QUERY_LENGTH, type MentionUser } from "./people";
import { findActiveMentionQuery } from "./text";

/** The people suggested for the name at the caret. Those of a scope appear at once, others after a search. */
export function useMentionSuggestions(text: string, caret: number | null, scope: readonly MentionUser[] | undefined) {
  const active = caret === null ? null : findActiveMentionQuery(text, caret);
  const range = active && active.query.length >= MENTION_MIN_QUERY_LENGTH ? active : null;
  const key = range && `${range.startIndex}:${range.query}`;
  const [dismissedKey, setDismissedKey] = useState<string | null>(null);
  // A different name, or the same one typed again, opens the list again.
  if (dismissedKey !== null && key !== dismissedKey) {
    setDismissedKey(null);
  }

  const asked = scope ? undefined : range?.query;
  const [found, setFound] = useState<{ query: string; users: MentionUser[] } | null>(null);
  useEffect(() => {
    if (asked === undefined) {
      return;
    }
    let wanted = true;
    void debouncedSearchMentionUsers(asked).then((users) => wanted && setFound({ query: asked, users }));
    return () => {
      wanted = false;
    };
  }, [asked]);

  const answer = found?.query === asked ? found?.users : undefined;
  return {
    range,
    /** Names one query at one position. */
    key,
    isOpen: key !== null && key !== dismissedKey,
    isSearching: asked !== undefined && !answer,
    results: range && scope ? filterMentionUsers(scope, range.query) : (answer ?? []),
    dismiss: () => setDismissedKey(key),
  };
}
