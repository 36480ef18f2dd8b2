import type { SignalTarget } from "@livekit/protocol";
import { PeerConnection, type Track } from "node-datachannel";
import type { Signal } from "./room";

export type Send = (signal: Signal) => void;

/** It listens on loopback only, and learns the client's address from the client's own checks. */
export function openPeer(target: SignalTarget, send: Send): PeerConnection {
  const peer = new PeerConnection(String(target), {
    bindAddress: "127.0.0.1",
    iceServers: [],
    disableAutoNegotiation: true,
    forceMediaTransport: true,
    mtu: 1500,
  });
  peer.onLocalCandidate((candidate, sdpMid) => {
    const candidateInit = JSON.stringify({ candidate: candidate.replace(/^a=/, ""), sdpMid });
    send({ case: "trickle", value: { candidateInit, target } });
  });
  return peer;
}

export function whileOpen(track: Track, use: () => void): void {
  try {
    if (track.isOpen()) {
      use();
    }
  } catch {
    // Tracks close on the library's own thread, also between the test and the use.
  }
}
