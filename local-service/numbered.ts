/** Copies a record and replaces "{n}" in all its texts by the number. */
const withNumber = <Draft>(record: Draft, number: number): Draft =>
  JSON.parse(JSON.stringify(record).replaceAll("{n}", String(number)));

/** Returns numbered copies of a record, `stepMs` apart. The last one was created just now. */
export function numberedDrafts<Draft extends object>(record: Draft, count: number, stepMs: number): Draft[] {
  const now = Date.now();
  return Array.from({ length: count }, (_, index) => {
    const createdAt = new Date(now - (count - 1 - index) * stepMs).toISOString();
    return { createdAt, updatedAt: createdAt, position: index, ...withNumber(record, index + 1) };
  });
}
