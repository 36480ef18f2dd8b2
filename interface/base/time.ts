/** Whole seconds until a moment, rounded up. */
export const secondsUntil = (untilMs: number, least = 0): number =>
  Math.max(least, Math.ceil((untilMs - Date.now()) / 1000));
