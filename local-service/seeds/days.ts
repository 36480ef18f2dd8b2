/** Returns a time some days from today, in this computer's time zone. Midnight stands for the whole day. */
export function inDays(days: number, time = "00:00"): string {
  const [hours, minutes] = time.split(":").map(Number);
  const moment = new Date();
  moment.setDate(moment.getDate() + days);
  moment.setHours(hours ?? 0, minutes ?? 0, 0, 0);
  return moment.toISOString();
}

const MINUTE_MS = 60_000;
const DAY_MINUTES = 1440;

/**
 * Returns the time of something that has already happened. If it would be later today, it is moved to a few minutes
 * ago, in the same order, so that whatever happens from now on is newer.
 */
export function pastDay(days: number, time: string): string {
  const moment = Date.parse(inDays(days, time));
  const now = Date.now();
  if (moment <= now) {
    return new Date(moment).toISOString();
  }
  const untilMidnight = Date.parse(inDays(days + 1)) - moment;
  const earlier = now - 2 * MINUTE_MS - untilMidnight / DAY_MINUTES;
  return new Date(Math.max(earlier, Date.parse(inDays(days)))).toISOString();
}
