// Earlier versions stored the planning on the device. Nothing is written to these keys any more.
export const FOCUS_GOALS_KEY = "tarnivex:planning-focus-goals";
export const MORNING_CUTOFF_KEY = "tarnivex:morning-cutoff-hour";
export const DAY_REFLECTION_PREFIX = "tarnivex:day-reflection:";
export const MONTHLY_FOCUS_PREFIX = "tarnivex:monthly-focus-";
export const MONTHLY_PRIORITIES_PREFIX = "tarnivex:monthly-priorities-";
export const MONTHLY_BACKLOG_PREFIX = "tarnivex:monthly-backlog-";
export const MONTHLY_NOTE_PREFIX = "tarnivex:monthly-note-";

export const MONTHLY_PREFIXES = [
  MONTHLY_FOCUS_PREFIX,
  MONTHLY_PRIORITIES_PREFIX,
  MONTHLY_BACKLOG_PREFIX,
  MONTHLY_NOTE_PREFIX,
];

const isOldKey = (key: string) =>
  key === FOCUS_GOALS_KEY ||
  key === MORNING_CUTOFF_KEY ||
  [DAY_REFLECTION_PREFIX, ...MONTHLY_PREFIXES].some((prefix) => key.startsWith(prefix));

export function findOldPlanningKeys(): string[] {
  try {
    return Object.keys(localStorage).filter(isOldKey);
  } catch {
    // If the storage can't be read, there is nothing to move.
    return [];
  }
}
