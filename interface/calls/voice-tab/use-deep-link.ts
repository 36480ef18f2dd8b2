import type { Channel } from "@shared/teams/channels";
import { useEffect, useRef } from "react";
import { useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { useLatest } from "../../base/use-latest";
import { useTeamCall } from "../../core/calls/team-call";
import { watchAccount } from "../../data/write-queue";

/** Joins the live call of the room that a link with `joinCall=1` names, and of no other. In another call it waits. */
export function useTeamCallDeepLink(rooms: readonly Channel[]): void {
  const [query] = useSearchParams();
  const writeAddress = useAddressWriter();
  const call = useTeamCall();
  const latestCall = useLatest(call);
  const handledLink = useRef<string | null>(null);

  const link = query.get("joinCall") === "1" ? query.toString() : null;
  const room = rooms.find(({ id }) => id === query.get("channel"));
  const isPointless = !room || room.id === call.session?.call.channelId;
  const isBusy = call.isInCall || call.isConnecting;

  useEffect(() => {
    if (link === null || (isBusy && !isPointless)) {
      return;
    }
    // At once: in place of a room that isn't there, the selection has just written the first one into the address.
    writeAddress(({ params }) => withParams(params, { joinCall: null }));
    if (isPointless || handledLink.current === link) {
      return;
    }
    handledLink.current = link;
    const isSameAccount = watchAccount();
    window.teams
      .listActiveCalls(room.teamId, { channelId: room.id })
      .then(async ({ calls }) => {
        const live = calls.find(({ channelId }) => channelId === room.id);
        const { isInCall, joinActiveCall } = latestCall.current;
        if (live && !isInCall && isSameAccount()) {
          await joinActiveCall(live.id, room.name);
        }
      })
      // The lobby stays, and the session has told of a failed join.
      .catch(() => {});
  }, [link, room, isPointless, isBusy, writeAddress, latestCall]);
}
