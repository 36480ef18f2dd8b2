import { RoomContext } from "@livekit/components-react";
import type { ReactNode } from "react";
import { useCallSession } from "../../core/calls/session";

/** Lets the kit's hooks work anywhere in the window. Shows nothing while the call has no room. */
export function CallRoomBoundary({ children }: { children: ReactNode }) {
  const { room } = useCallSession();
  return room && <RoomContext value={room}>{children}</RoomContext>;
}
