import { TrackInfo } from "@livekit/protocol";
import { expect, it, vi } from "vitest";
import { MediaRoom } from "./room";

it("offers nobody the track of a participant who has left meanwhile", () => {
  const room = new MediaRoom("standup", () => {});
  const subscribe = vi.fn();
  room.seat("maja", "Maja", { send() {}, close() {}, subscribe });
  const priya = room.seat("priya", "Priya");
  const track = () => ({
    info: new TrackInfo(),
    seatSid: priya.info.sid,
    viewers: new Set<() => void>(),
    isEnded: false,
    requestKeyframe() {},
  });
  room.publish(priya, track());
  expect(subscribe).toHaveBeenCalledTimes(1);
  room.free(priya);
  room.publish(priya, track());
  expect(subscribe).toHaveBeenCalledTimes(1);
  room.close();
});
