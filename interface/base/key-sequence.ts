const SEQUENCE_TIMEOUT_MS = 800;
const MAX_KEYS = 4;

/** The last character pressed, the keys that ended with it, and whether a shortcut has used them. */
let last: { press: KeyboardEvent; keys: readonly string[]; isUsed: boolean } | null = null;

/**
 * The characters typed in quick succession, ending with this press. Several listeners may ask about one press, in any
 * order. A named key such as "Enter" is part of no sequence and interrupts none.
 */
export function keySequenceOf(press: KeyboardEvent): readonly string[] {
  if (press.key.length !== 1) {
    return [];
  }
  if (last?.press !== press) {
    const before =
      last && !last.isUsed && press.timeStamp - last.press.timeStamp < SEQUENCE_TIMEOUT_MS ? last.keys : [];
    last = { press, keys: [...before, press.key.toLowerCase()].slice(-MAX_KEYS), isUsed: false };
  }
  return last.keys;
}

/** The next press begins a new sequence. */
export function endKeySequence(): void {
  if (last) {
    last.isUsed = true;
  }
}

/** "g" and a letter lead to a page: "g d" must not also mark a task as done. */
export const completesGoToSequence = (press: KeyboardEvent): boolean => keySequenceOf(press).at(-2) === "g";
