import type { Channel } from "@shared/teams/channels";
import { useEffect, useRef } from "react";
import { useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { useLatest } from "../../base/use-latest";
import { useTeamCall } from "../../core/calls/team-call";
import { watchAccount } from "../../data/write-queue";

/**
 * Joins the call of the room in a link with `joinCall=1`. If the user is in another call, it waits until that has
 * ended.
 */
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
    // Remove the parameter at once. If the room doesn't exist, the first one is selected, and its call must not be
    // joined.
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
      // The call session has shown the error, and the room's page stays.
      .catch(() => {});
  }, [link, room, isPointless, isBusy, writeAddress, latestCall]);
}
