/** Returns "1 task" or "3 tasks". Only for nouns whose plural ends in "s". */
export const counted = (count: number, noun: string): string => `${count} ${noun}${count === 1 ? "" : "s"}`;
