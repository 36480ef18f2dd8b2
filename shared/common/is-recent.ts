/** Whether something happened within the last `withinMs`. A time that lies ahead is old: the clock was set back since. */
export const isRecent = (at: number, withinMs: number, now = Date.now()): boolean => now >= at && now - at < withinMs;
