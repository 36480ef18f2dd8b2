import { counted } from "@shared/common/counted";
import { shortenText } from "@shared/common/cut-text";

export const quote = (text: string, max = 48): string => `“${shortenText(text.replace(/\s+/g, " ").trim(), max)}”`;

export const joinList = (items: readonly string[], conjunction = "and"): string =>
  items.length > 2
    ? `${items.slice(0, -1).join(", ")}, ${conjunction} ${items.at(-1)}`
    : items.join(` ${conjunction} `);

export const hoursPhrase = (hours: number): string =>
  hours >= 24 && hours % 24 === 0 ? counted(hours / 24, "day") : counted(hours, "hour");

/** Units are stored in the plural. */
export const durationPhrase = ({ amount, unit }: { amount: number; unit: string }): string =>
  counted(amount, unit.slice(0, -1));
