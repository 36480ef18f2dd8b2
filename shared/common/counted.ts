/** "1 task", "3 tasks": for nouns whose plural ends in "s". */
export const counted = (count: number, noun: string): string => `${count} ${noun}${count === 1 ? "" : "s"}`;
