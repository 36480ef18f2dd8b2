import { formatInteger } from "../../kit/dates/format";

/** A dash for what couldn't be counted, which a zero would pass off as none. */
export const formatFigure = (count: number | null | undefined): string =>
  typeof count === "number" ? formatInteger(count) : "—";
