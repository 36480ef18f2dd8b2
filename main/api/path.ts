import { readField } from "@shared/common/read-field";
import type { z } from "zod";

/** Fills in the places of a path. Values are encoded, since they may come from links that other people wrote. */
export function fillPath(template: string, values: readonly unknown[]): string {
  let next = 0;
  return template.replace(/(\/\w+)?\/(:\w+)(\??)/g, (_places, word = "", place, mayBeEmpty) => {
    const value = values[next++];
    if (mayBeEmpty && (value === undefined || value === null || value === "")) {
      return "";
    }
    if (typeof value !== "string" || value === "" || value === "." || value === "..") {
      throw new Error(`Not a value for ${place} in ${template}`);
    }
    return `${word}/${encodeURIComponent(value)}`;
  });
}

export function countPlaces(template: string): number {
  return template.match(/:\w+/g)?.length ?? 0;
}

const shouldSendQueryValue = (value: unknown): boolean =>
  value !== undefined && value !== null && value !== false && value !== "";

/**
 * Builds a query from the fields that the schema names. Texts are trimmed, empty ones are left out, and a list repeats
 * its key.
 */
export function buildSearchParams(schema: z.ZodObject, record: unknown): string {
  const search = new URLSearchParams();
  for (const name of Object.keys(schema.shape)) {
    const given = readField(record, name);
    for (const entry of Array.isArray(given) ? given : [given]) {
      const value: unknown = typeof entry === "string" ? entry.trim() : entry;
      if (shouldSendQueryValue(value)) {
        search.append(name, String(value));
      }
    }
  }
  return search.size > 0 ? `?${search}` : "";
}
