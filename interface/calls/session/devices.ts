import type { Room } from "livekit-client";
import { onVoicePrefsChanged, readAudioInputDeviceId, readAudioOutputDeviceId } from "../preferences/store";

/** Empty where the platform can't list them. */
export async function listMediaDevices(): Promise<MediaDeviceInfo[]> {
  try {
    return await navigator.mediaDevices.enumerateDevices();
  } catch {
    return [];
  }
}

const STORED_DEVICES = [
  { kind: "audioinput", read: readAudioInputDeviceId },
  { kind: "audiooutput", read: readAudioOutputDeviceId },
] as const;

/** Keeps the room on the stored microphone and speakers. `applied` resolves once those stored at the start are set. */
export function followAudioDevices(room: Pick<Room, "switchActiveDevice">) {
  // Also when the stored device is chosen again: it may have been away, and the kit took another meanwhile.
  async function follow({ kind, read }: (typeof STORED_DEVICES)[number]) {
    const deviceId = read();
    // A switch to a device that has gone ends the running track, while the kit still calls the microphone on.
    const isListed = deviceId && (await listMediaDevices()).some((it) => it.kind === kind && it.deviceId === deviceId);
    if (isListed && read() === deviceId) {
      await room.switchActiveDevice(kind, deviceId, false);
    }
  }

  // A refused switch is told to nobody, and the choice stays stored.
  const followAll = () => Promise.allSettled(STORED_DEVICES.map(follow));
  return { applied: followAll(), stop: onVoicePrefsChanged(followAll) };
}
