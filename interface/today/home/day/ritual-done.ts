import { parseJson } from "@shared/common/parse-json";
import { readField } from "@shared/common/read-field";
import { useMemo, useSyncExternalStore } from "react";
import { createBus } from "../../../base/bus";
import { readStoredText, writeStoredText } from "../../../base/stored-text";
import { isValidDayKey } from "../../../kit/dates/days";

/** Shared by all users of this device. */
const RITUAL_DONE_KEY = "tarnivex.planning.ritual-done";

export type RitualKind = "morning" | "evening";

/** The day on which each was completed last. */
export type RitualDoneState = Record<`${RitualKind}DoneOn`, string | null>;

const { subscribe: subscribeRitualDone, notify } = createBus();

const readText = () => readStoredText(RITUAL_DONE_KEY);

function parseRitualDone(text: string | null): RitualDoneState {
  const stored = parseJson(text);
  const dayIn = (field: keyof RitualDoneState) => {
    const value = readField(stored, field);
    return typeof value === "string" && isValidDayKey(value) ? value : null;
  };
  return { morningDoneOn: dayIn("morningDoneOn"), eveningDoneOn: dayIn("eveningDoneOn") };
}

export function markRitualDone(kind: RitualKind, dayKey: string): void {
  writeStoredText(RITUAL_DONE_KEY, JSON.stringify({ ...parseRitualDone(readText()), [`${kind}DoneOn`]: dayKey }));
  notify();
}

export const isRitualDoneOn = (state: RitualDoneState, kind: RitualKind, dayKey: string): boolean =>
  state[`${kind}DoneOn`] === dayKey;

export function useRitualDone(): RitualDoneState {
  const text = useSyncExternalStore(subscribeRitualDone, readText);
  return useMemo(() => parseRitualDone(text), [text]);
}
