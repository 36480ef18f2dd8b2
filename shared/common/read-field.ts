/** A list counts too. */
export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null;

/** One field of a value that may be anything. */
export const readField = (value: unknown, name: string): unknown => (isRecord(value) ? value[name] : undefined);

/** Its own fields; what is no record has none. */
export const fieldsOf = (value: unknown): Record<string, unknown> => (isRecord(value) ? { ...value } : {});
