import { RoomContext } from "@livekit/components-react";
import type { ReactNode } from "react";
import { useCallSession } from "../../core/calls/session";

/** Provides the call's room to the call kit's hooks. Renders nothing while there is no room. */
export function CallRoomBoundary({ children }: { children: ReactNode }) {
  const { room } = useCallSession();
  return room && <RoomContext value={room}>{children}</RoomContext>;
}
