import { RoomAudioRenderer } from "@livekit/components-react";
import { isLoopbackUrl } from "@shared/common/loopback";
import type { JoinTeamCallResponse } from "@shared/teams/calls";
import { Room, RoomEvent, type RoomOptions } from "livekit-client";
import { useEffect } from "react";
import { useCallSession } from "../../core/calls/session";
import { useToast } from "../../kit/toasts/toast-provider";
import { enableCamera } from "./camera";
import { followAudioDevices } from "./devices";
import { microphoneOf } from "./microphone";
import type { RoomReports } from "./store";

/** The local service's media server only supports the older signalling and one layer of video. */
const LOOPBACK_ROOM_OPTIONS: RoomOptions = { singlePeerConnection: false, publishDefaults: { simulcast: false } };

interface MediaHostProps {
  session: JoinTeamCallResponse;
  reportsFor: (session: JoinTeamCallResponse) => RoomReports;
}

/**
 * Connects to the call's media room and plays its sound. It doesn't use the call kit's `LiveKitRoom`, which would reset
 * the microphone and camera after every reconnect.
 */
export function TeamCallMediaHost({ session, reportsFor }: MediaHostProps) {
  const { toast } = useToast();
  const { room, isDeafened } = useCallSession();

  useEffect(() => {
    const { url, token } = session.livekit;
    const { onRoomChange, onConnected, onDisconnected } = reportsFor(session);
    const opened = new Room(isLoopbackUrl(url) ? LOOPBACK_ROOM_OPTIONS : undefined);
    const devices = followAudioDevices(opened);
    const stopMicrophone = microphoneOf(opened).start(devices.applied);
    let isOpen = true;
    const lose = () => isOpen && onDisconnected();

    opened.on(RoomEvent.Disconnected, lose);
    opened.connect(url, token).then(() => {
      if (isOpen) {
        onConnected();
        if (session.call.mode === "video") {
          void enableCamera(opened, toast, { automatic: true });
        }
      }
    }, lose);
    onRoomChange(opened);

    return () => {
      isOpen = false;
      devices.stop();
      stopMicrophone();
      onRoomChange(null);
      void opened.disconnect();
    };
  }, [session, reportsFor, toast]);

  return room && <RoomAudioRenderer room={room} volume={isDeafened ? 0 : 1} />;
}
