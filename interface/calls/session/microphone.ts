import { ConnectionState, type Room, RoomEvent } from "livekit-client";
import { createStateCell } from "../../base/state-cell";
import { onVoicePrefsChanged, readPushToTalkKey, readVoiceInputMode } from "../preferences/store";

const microphones = new WeakMap<Room, ReturnType<typeof createMicrophone>>();

/** The only way to switch the user's microphone. It lives with the room, so that its rules hold on every page. */
export function microphoneOf(room: Room) {
  const microphone = microphones.get(room) ?? createMicrophone(room);
  microphones.set(room, microphone);
  return microphone;
}

function createMicrophone(room: Room) {
  const key = createStateCell({ isHeld: false });
  let isWanted = readVoiceInputMode() === "voice";
  let lastSwitch: Promise<unknown> = Promise.resolve();

  /** Switches go out in turn, each with the wish of its moment: a tap shorter than the first switch ends off. */
  function apply() {
    lastSwitch = lastSwitch
      .then(() =>
        isWanted && room.state !== ConnectionState.Connected
          ? undefined
          : room.localParticipant.setMicrophoneEnabled(isWanted),
      )
      // A missing or refused microphone stays off, which its button shows.
      .catch(() => {});
  }

  function setEnabled(isOn: boolean) {
    isWanted = isOn;
    key.set({ isHeld: false });
    apply();
  }

  function releaseKey() {
    if (key.get().isHeld) {
      setEnabled(false);
    }
  }

  function holdKey() {
    isWanted = true;
    key.set({ isHeld: true });
    apply();
  }

  /** Nothing is captured before `deviceIsChosen`. Returns a function that ends the rules. */
  function start(deviceIsChosen: Promise<unknown>): () => void {
    lastSwitch = deviceIsChosen;
    let known = { mode: readVoiceInputMode(), key: readPushToTalkKey() };
    const unsubscribe = onVoicePrefsChanged(() => {
      const before = known;
      known = { mode: readVoiceInputMode(), key: readPushToTalkKey() };
      if (known.mode !== before.mode) {
        setEnabled(known.mode === "voice");
      } else if (known.key !== before.key) {
        releaseKey();
      }
    });
    const followConnection = (state: ConnectionState) => (state === ConnectionState.Connected ? apply() : releaseKey());
    room.on(RoomEvent.ConnectionStateChanged, followConnection);
    // The key's release goes to whichever window has the focus by then.
    window.addEventListener("blur", releaseKey);
    return () => {
      isWanted = false;
      unsubscribe();
      room.off(RoomEvent.ConnectionStateChanged, followConnection);
      window.removeEventListener("blur", releaseKey);
    };
  }

  return { key, start, setEnabled, holdKey, releaseKey };
}
