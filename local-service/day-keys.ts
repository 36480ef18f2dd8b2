import type { Account } from "./accounts";

/** The day that a moment falls on where the user lives. */
export const dayOf = ({ timeZone }: Pick<Account, "timeZone">, moment = new Date()): string =>
  moment.toLocaleDateString("sv", { timeZone: timeZone || undefined });

/** The same for the time of day, as "09:30". */
export const timeOf = ({ timeZone }: Pick<Account, "timeZone">, moment: Date): string =>
  moment.toLocaleTimeString("sv", { timeZone: timeZone || undefined, timeStyle: "short" });

/** The moment at which a day begins where the user lives. */
export function midnightOf(user: Pick<Account, "timeZone">, day: string): Date {
  const offsetAt = (ms: number) => Date.parse(`${dayOf(user, new Date(ms))}T${timeOf(user, new Date(ms))}Z`) - ms;
  const written = Date.parse(day);
  // Twice, since the clocks may change between the two midnights.
  return new Date(written - offsetAt(written - offsetAt(written)));
}

export function addDays(day: string, days: number): string {
  const date = new Date(day);
  date.setUTCDate(date.getUTCDate() + days);
  return date.toISOString().slice(0, 10);
}

/** 0 is Sunday. */
export const weekdayOf = (day: string): number => new Date(day).getUTCDay();
