/** If `least` is greater than `most`, the result is `least`. */
export const clamp = (value: number, least: number, most: number): number => Math.max(least, Math.min(value, most));

/** If `least` is greater than `most`, the result is `most`, as for a window on a screen that is too small. */
export const clampToFit = (value: number, least: number, most: number): number =>
  Math.min(Math.max(value, least), most);
