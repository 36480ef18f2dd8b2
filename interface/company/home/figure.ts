import { formatInteger } from "../../kit/dates/format";

/** Shows a dash if the number is unknown, because 0 would be wrong. */
export const formatFigure = (count: number | null | undefined): string =>
  typeof count === "number" ? formatInteger(count) : "—";
