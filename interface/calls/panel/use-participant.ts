import {
  createAudioAnalyser,
  isLocalParticipant,
  type LocalAudioTrack,
  type Participant,
  ParticipantEvent,
  Track,
  TrackEvent,
} from "livekit-client";
import { useCallback, useEffect, useState, useSyncExternalStore } from "react";
import { resolveCallParticipantDisplayName } from "../session/labels";

const LOCAL_THRESHOLDS = { on: 0.035, off: 0.02 };
const REMOTE_THRESHOLDS = { on: 0.02, off: 0.01 };

const CHANGE_EVENTS = [
  ParticipantEvent.TrackMuted,
  ParticipantEvent.TrackUnmuted,
  ParticipantEvent.TrackPublished,
  ParticipantEvent.TrackUnpublished,
  ParticipantEvent.LocalTrackPublished,
  ParticipantEvent.LocalTrackUnpublished,
  ParticipantEvent.ParticipantNameChanged,
  ParticipantEvent.IsSpeakingChanged,
] as const;

/**
 * Reads a value of a participant again when their tracks, name or speaking change. Unlike the call kit's hooks, it is
 * correct at once when a hidden tab is shown again.
 */
export function useParticipantValue<Value>(participant: Participant, read: (participant: Participant) => Value): Value {
  const subscribe = useCallback(
    (notify: () => void) => {
      for (const event of CHANGE_EVENTS) {
        participant.on(event, notify);
      }
      return () => {
        for (const event of CHANGE_EVENTS) {
          participant.off(event, notify);
        }
      };
    },
    [participant],
  );
  return useSyncExternalStore(subscribe, () => read(participant));
}

export const useParticipantName = (participant: Participant): string =>
  useParticipantValue(participant, resolveCallParticipantDisplayName);

export const useParticipantMicOff = (participant: Participant): boolean =>
  useParticipantValue(participant, ({ isMicrophoneEnabled }) => !isMicrophoneEnabled);

const resolveSpeakingFromVolume = (volume: number, wasSpeaking: boolean, { on, off }: typeof LOCAL_THRESHOLDS) =>
  volume >= (wasSpeaking ? off : on);

/**
 * Whether the participant speaks, according to the server. The user's own state follows their volume, which is faster.
 */
export function useParticipantSpeaking(participant: Participant): boolean {
  const serverSays = useParticipantValue(participant, ({ isSpeaking }) => isSpeaking);
  const isMicOff = useParticipantMicOff(participant);
  const ownTrack = useParticipantValue(participant, readOwnMicrophone);
  const [isLoud, setLoud] = useState(false);

  useEffect(() => {
    if (isMicOff) {
      return;
    }
    const stop = ownTrack ? followOwnVolume(ownTrack, setLoud) : followAudioLevel(participant, setLoud);
    return () => {
      stop();
      setLoud(false);
    };
  }, [participant, ownTrack, isMicOff]);
  return serverSays || isLoud;
}

const readOwnMicrophone = (participant: Participant) =>
  isLocalParticipant(participant) ? participant.getTrackPublication(Track.Source.Microphone)?.audioTrack : undefined;

function followAudioLevel(participant: Participant, tell: (isLoud: boolean) => void): () => void {
  const judge = (isSpeaking: boolean) =>
    tell(resolveSpeakingFromVolume(participant.audioLevel, isSpeaking, REMOTE_THRESHOLDS));
  participant.on(ParticipantEvent.IsSpeakingChanged, judge);
  return () => participant.off(ParticipantEvent.IsSpeakingChanged, judge);
}

/** Measures a copy of the track, which keeps using the old device after another one was chosen. So start again then. */
function followOwnVolume(track: LocalAudioTrack, tell: (isLoud: boolean) => void): () => void {
  let stop = analyse(track, tell);
  const renew = () => {
    stop();
    tell(false);
    stop = analyse(track, tell);
  };
  track.on(TrackEvent.Restarted, renew);
  return () => {
    track.off(TrackEvent.Restarted, renew);
    stop();
  };
}

function analyse(track: LocalAudioTrack, tell: (isLoud: boolean) => void): () => void {
  try {
    const { calculateVolume, cleanup } = createAudioAnalyser(track, { cloneTrack: true, smoothingTimeConstant: 0.35 });
    let isLoud = false;
    let frame = requestAnimationFrame(function measure() {
      if (resolveSpeakingFromVolume(calculateVolume(), isLoud, LOCAL_THRESHOLDS) !== isLoud) {
        isLoud = !isLoud;
        tell(isLoud);
      }
      frame = requestAnimationFrame(measure);
    });
    return () => {
      cancelAnimationFrame(frame);
      void cleanup();
    };
  } catch {
    // Without an analyser, the server's information is used.
    return () => {};
  }
}
