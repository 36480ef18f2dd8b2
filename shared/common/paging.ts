import { z } from "zod";
import { count, id } from "./fields";

export const uuidCursorQuerySchema = id.optional();
/** Null on the last page. */
export const nextCursorSchema = id.nullable();

/** A number of at least 1 in the query of an address. */
export const positiveQueryNumber = z.coerce.number<number | string>().int().min(1);

export const limitQuerySchema = (defaultLimit: number, maximum: number) =>
  positiveQueryNumber.max(maximum).default(defaultLimit);

export const offsetPageQuerySchema = (maximum: number, defaultLimit = maximum) =>
  z.object({ page: positiveQueryNumber.default(1), limit: limitQuerySchema(defaultLimit, maximum) });

export const offsetPageMetaSchema = z.object({
  page: z.int().min(1),
  pageSize: z.int().min(1),
  total: count,
  totalPages: count,
});

/** A list in a query can be one text with commas, a repeated parameter or numbered parameters. */
export function parseRepeatedAuditQueryValues(value: unknown): string[] | undefined {
  const parts = typeof value === "object" && value !== null ? Object.values(value) : [value ?? ""];
  const pieces = parts.flatMap((part) => String(part).split(","));
  const distinct = new Set(pieces.map((piece) => piece.trim()).filter(Boolean));
  return distinct.size > 0 ? [...distinct] : undefined;
}

export const repeatedQueryList = <Element extends z.ZodType>(element: Element, maximum: number) =>
  z.preprocess(parseRepeatedAuditQueryValues, z.array(element).max(maximum).optional()).optional();
