import { msg } from "@shared/i18n/msg";
import { useSyncExternalStore } from "react";
import { readStoredText, removeStoredText, writeStoredText } from "../../base/stored-text";
import { windowEvent } from "../../data/data-events";

export type VoiceInputMode = "voice" | "ptt";

/** The labels are translated where they are shown. */
export const INPUT_MODE_OPTIONS: readonly { value: VoiceInputMode; label: string }[] = [
  { value: "voice", label: msg("Voice activity") },
  { value: "ptt", label: msg("Push to talk") },
];

const INPUT_MODE_KEY = "tarnivex.voice.inputMode";
const PTT_KEY_KEY = "tarnivex.voice.pttKey";
export const AUDIO_INPUT_KEY = "tarnivex.voice.audioInputDeviceId";
export const AUDIO_OUTPUT_KEY = "tarnivex.voice.audioOutputDeviceId";
const DEFAULT_PTT_KEY = "v";
const VOICE_PREFS_CHANGED_EVENT = "tarnivex:voice-prefs-changed";

/** Names the key of the setting. */
export const [dispatchVoicePrefsChanged, onVoicePrefsChanged] = windowEvent<string>(VOICE_PREFS_CHANGED_EVENT);

function writePreference(key: string, value: string): void {
  if (value) {
    writeStoredText(key, value);
  } else {
    removeStoredText(key);
  }
  dispatchVoicePrefsChanged(key);
}

export const readVoiceInputMode = (): VoiceInputMode => (readStoredText(INPUT_MODE_KEY) === "ptt" ? "ptt" : "voice");
export const writeVoiceInputMode = (mode: VoiceInputMode): void => writePreference(INPUT_MODE_KEY, mode);

export const readPushToTalkKey = (): string => readStoredText(PTT_KEY_KEY) ?? DEFAULT_PTT_KEY;
export const writePushToTalkKey = (key: string): void => writePreference(PTT_KEY_KEY, key.toLowerCase());

export const readAudioInputDeviceId = (): string | null => readStoredText(AUDIO_INPUT_KEY);
export const writeAudioInputDeviceId = (deviceId: string): void => writePreference(AUDIO_INPUT_KEY, deviceId);

export const readAudioOutputDeviceId = (): string | null => readStoredText(AUDIO_OUTPUT_KEY);
export const writeAudioOutputDeviceId = (deviceId: string): void => writePreference(AUDIO_OUTPUT_KEY, deviceId);

export const isPushToTalkKey = (eventKey: string, configuredKey: string): boolean =>
  eventKey.toLowerCase() === configuredKey.toLowerCase();

/** Reads a setting with one of the functions above and follows its changes. */
export const useVoicePreference = <Value>(read: () => Value): Value => useSyncExternalStore(onVoicePrefsChanged, read);

export const useVoiceInputModePref = () => ({
  inputMode: useVoicePreference(readVoiceInputMode),
  pttKey: useVoicePreference(readPushToTalkKey),
  setInputMode: writeVoiceInputMode,
});
