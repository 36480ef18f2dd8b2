import { isRecent } from "@shared/common/is-recent";
import type { TeamCall } from "@shared/teams/calls";
import { useRef } from "react";
import { ACTIVE_MESSAGE_POLL_MS, SYNC_FALLBACK_POLL_MS, useStaleFallbackPolling } from "../../data/polling";
import { useResource } from "../../data/resource";
import { teamActiveCalls } from "../session/active-calls";

/** The team's active calls. They are updated after events, and by polling while there is no event stream. */
export function useTeamActiveCalls(teamId: string): readonly TeamCall[] {
  const { data, refresh } = useResource(teamActiveCalls, teamId);
  const polledAt = useRef(0);
  useStaleFallbackPolling(
    async () => {
      if (!document.hidden && !isRecent(polledAt.current, SYNC_FALLBACK_POLL_MS)) {
        polledAt.current = Date.now();
        await refresh({ force: true, quiet: true });
      }
    },
    true,
    ACTIVE_MESSAGE_POLL_MS,
  );
  return data;
}
