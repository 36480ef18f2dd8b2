/** A moment some days from today, in this machine's time. Without a time of day it is midnight: the whole day. */
export function inDays(days: number, time = "00:00"): string {
  const [hours, minutes] = time.split(":").map(Number);
  const moment = new Date();
  moment.setDate(moment.getDate() + days);
  moment.setHours(hours ?? 0, minutes ?? 0, 0, 0);
  return moment.toISOString();
}

/** For what has happened: early in the day, this evening hasn't. */
export function pastDay(days: number, time: string): string {
  return new Date(Math.min(Date.parse(inDays(days, time)), Date.now())).toISOString();
}
