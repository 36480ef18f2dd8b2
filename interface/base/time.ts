/** Whole seconds until a moment; what has not quite passed still counts as one. */
export const secondsUntil = (untilMs: number, least = 0): number =>
  Math.max(least, Math.ceil((untilMs - Date.now()) / 1000));
