/** The lower limit wins where both can't hold. */
export const clamp = (value: number, least: number, most: number): number => Math.max(least, Math.min(value, most));
