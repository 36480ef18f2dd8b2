/** Also true for arrays. */
export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null;

/** Reads a field of a value whose type is unknown. */
export const readField = (value: unknown, name: string): unknown => (isRecord(value) ? value[name] : undefined);

/** Returns an empty object for values that aren't objects. */
export const fieldsOf = (value: unknown): Record<string, unknown> => (isRecord(value) ? { ...value } : {});
