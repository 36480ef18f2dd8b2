import type { Account } from "./accounts";

/** The date of a moment in the user's time zone, such as "2026-03-11". */
export const dayOf = ({ timeZone }: Pick<Account, "timeZone">, moment = new Date()): string =>
  moment.toLocaleDateString("sv", { timeZone: timeZone || undefined });

/** The time of a moment in the user's time zone, such as "09:30". */
export const timeOf = ({ timeZone }: Pick<Account, "timeZone">, moment: Date): string =>
  moment.toLocaleTimeString("sv", { timeZone: timeZone || undefined, timeStyle: "short" });

/** The moment at which a day begins in the user's time zone. */
export function midnightOf(user: Pick<Account, "timeZone">, day: string): Date {
  const offsetAt = (ms: number) => Date.parse(`${dayOf(user, new Date(ms))}T${timeOf(user, new Date(ms))}Z`) - ms;
  const written = Date.parse(day);
  // Calculated twice, because the clocks may change between midnight in UTC and midnight in the time zone.
  return new Date(written - offsetAt(written - offsetAt(written)));
}

export function addDays(day: string, days: number): string {
  const date = new Date(day);
  date.setUTCDate(date.getUTCDate() + days);
  return date.toISOString().slice(0, 10);
}

/** The day of the week, starting with 0 for Sunday. */
export const weekdayOf = (day: string): number => new Date(day).getUTCDay();
