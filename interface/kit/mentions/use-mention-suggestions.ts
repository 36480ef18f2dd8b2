import { useEffect, useState } from "react";
import { debouncedSearchMentionUsers, filterMentionUsers, MENTION_MIN_QUERY_LENGTH, type MentionUser } from "./people";
import { findActiveMentionQuery } from "./text";

/** The state of the list for one query at one position. A different query starts afresh. */
interface ListState {
  key: string | null;
  activeIndex: number;
  dismissed: boolean;
}

/** The people suggested for the name at the caret. Those of a scope appear at once, others after a search. */
export function useMentionSuggestions(text: string, caret: number | null, scope: readonly MentionUser[] | undefined) {
  const active = caret === null ? null : findActiveMentionQuery(text, caret);
  const range = active && active.query.length >= MENTION_MIN_QUERY_LENGTH ? active : null;
  const key = range && `${range.startIndex}:${range.query}`;
  const untouched = { key, activeIndex: 0, dismissed: false };
  const [list, setList] = useState<ListState>(untouched);
  if (list.key !== key) {
    setList(untouched);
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
    isOpen: range !== null && !list.dismissed,
    isSearching: asked !== undefined && !answer,
    results: range && scope ? filterMentionUsers(scope, range.query) : (answer ?? []),
    activeIndex: list.activeIndex,
    setActiveIndex: (activeIndex: number) => setList({ ...list, activeIndex }),
    dismiss: () => setList({ ...list, dismissed: true }),
  };
}
