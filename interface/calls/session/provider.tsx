import type { TeamCall } from "@shared/teams/calls";
import { type ReactNode, useEffect, useMemo, useRef, useState } from "react";
import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { useStateCell } from "../../base/state-cell";
import { CallSessionContext, useCallSession } from "../../core/calls/session";
import { useTeams } from "../../core/teams/context";
import { useTeamChannels } from "../../core/teams/data/sections";
import { subscribeAccountSessionReset, subscribeSessionRecovery } from "../../data/session-buses";
import { useToast } from "../../kit/toasts/toast-provider";
import { createCallSession } from "./store";

/** The call kit is large, so it is loaded with the first call. */
const MEDIA_HOST = lazyModule(() => import("./media-host"));

export function CallSessionProvider({ children }: { children: ReactNode }) {
  const { accountToast } = useToast();
  const [store] = useState(() => createCallSession(accountToast));
  const state = useStateCell(store.state);
  const value = useMemo(() => ({ ...state, ...store.actions, isMediaRoomReady: state.room !== null }), [state, store]);
  useEffect(() => {
    const unsubscribe = subscribeAccountSessionReset(store.drop);
    return () => {
      unsubscribe();
      store.drop();
    };
  }, [store]);

  const { session } = state;
  const host = useLazyModule(MEDIA_HOST, session !== null);
  return (
    <CallSessionContext value={value}>
      <UpdateCallActiveReporter />
      {children}
      {session && <CallEndWatch {...session.call} onExcluded={store.exclude} />}
      {session && host && (
        <host.TeamCallMediaHost key={session.call.id} session={session} reportsFor={store.reportsFor} />
      )}
    </CallSessionContext>
  );
}

interface CallEndWatchProps extends Pick<TeamCall, "teamId" | "channelId"> {
  onExcluded: () => void;
}

/** Notices that the user has left the call's team or was removed from it, or that the team or the room was deleted. */
function CallEndWatch({ teamId, channelId, onExcluded }: CallEndWatchProps) {
  const hasTeam = useTeams().teams.some(({ id }) => id === teamId);
  const hasRoom = useTeamChannels(teamId).data.some(({ id }) => id === channelId);
  // Lists that are still loading are empty, so only what was listed before can have disappeared.
  const before = useRef({ hasTeam, hasRoom });
  useEffect(() => {
    const { hasTeam: hadTeam, hasRoom: hadRoom } = before.current;
    before.current = { hasTeam, hasRoom };
    if ((hadTeam && !hasTeam) || (hadRoom && !hasRoom)) {
      onExcluded();
    }
  }, [hasTeam, hasRoom, onExcluded]);
  return null;
}

/** Pauses the countdown of a required update during a call. */
function UpdateCallActiveReporter() {
  const isLive = useCallSession().session !== null;
  useEffect(() => {
    reportCallActive(isLive);
    // Refused while the device is offline or has to wait, so it is repeated afterwards.
    return subscribeSessionRecovery(() => reportCallActive(isLive));
  }, [isLive]);
  useEffect(() => () => reportCallActive(false), []);
  return null;
}

function reportCallActive(isLive: boolean): void {
  window.updater?.setCallActive?.(isLive).catch(() => {});
}
