import type { Account } from "./accounts";

/** The day that a moment falls on where the user lives. */
export const dayOf = ({ timeZone }: Pick<Account, "timeZone">, moment = new Date()): string =>
  moment.toLocaleDateString("sv", { timeZone: timeZone || undefined });

/** The same for the time of day, as "09:30". */
export const timeOf = ({ timeZone }: Pick<Account, "timeZone">, moment: Date): string =>
  moment.toLocaleTimeString("sv", { timeZone: timeZone || undefined, timeStyle: "short" });

export function addDays(day: string, days: number): string {
  const date = new Date(day);
  date.setUTCDate(date.getUTCDate() + days);
  return date.toISOString().slice(0, 10);
}

/** 0 is Sunday. */
export const weekdayOf = (day: string): number => new Date(day).getUTCDay();
