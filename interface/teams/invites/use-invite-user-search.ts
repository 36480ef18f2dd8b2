import type { UserSearchResult } from "@shared/account/profile";
import { useEffect, useState } from "react";
import { t } from "../../base/i18n";
import {
  filterUserSearchResults,
  loadInviteTeammateRoster,
  mergeUserSearchResults,
} from "../../core/teams/members/roster";

export const MIN_QUERY_LENGTH = 2;
const SEARCH_DEBOUNCE_MS = 300;
const RESULT_LIMIT = 10;

interface InviteUserSearch {
  teamId: string;
  query: string;
  enabled: boolean;
  excludedEmails: ReadonlySet<string>;
  excludedUserIds: ReadonlySet<string>;
}

/** Finds teammates from the user's other teams at once, and everyone else after a pause in typing. */
export function useInviteUserSearch({ teamId, query, enabled, ...exclusions }: InviteUserSearch) {
  const q = enabled ? query.trim() : "";
  const roster = useRoster(teamId);
  const found = useServiceSearch(teamId, q);
  const matches = [roster, typeof found === "string" ? [] : found].map((users) =>
    filterUserSearchResults(users, q, exclusions),
  );
  const results = mergeUserSearchResults(matches).slice(0, RESULT_LIMIT);
  return {
    results,
    isSearching: found === "searching",
    searchError: found === "failed" && results.length === 0 ? t("Could not search users. Try again.") : null,
  };
}

function useRoster(teamId: string): readonly UserSearchResult[] {
  const [roster, setRoster] = useState<readonly UserSearchResult[]>([]);
  useEffect(() => {
    let isCurrent = true;
    void loadInviteTeammateRoster(teamId)
      // If this fails, the service's search still finds these people.
      .catch(() => [])
      .then((users) => isCurrent && setRoster(users));
    return () => {
      isCurrent = false;
    };
  }, [teamId]);
  return roster;
}

type Found = "idle" | "searching" | "failed" | readonly UserSearchResult[];

function useServiceSearch(teamId: string, q: string): Found {
  const [search, setSearch] = useState<{ q: string; found: Found } | null>(null);
  useEffect(() => {
    if (q.length < MIN_QUERY_LENGTH) {
      return;
    }
    let isCurrent = true;
    const tell = (found: Found) => isCurrent && setSearch({ q, found });
    const timer = setTimeout(() => {
      tell("searching");
      window.auth.searchUsers({ q, teamId, limit: RESULT_LIMIT }).then(
        ({ users }) => tell(users),
        () => tell("failed"),
      );
    }, SEARCH_DEBOUNCE_MS);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [teamId, q]);
  return search?.q === q ? search.found : "idle";
}
