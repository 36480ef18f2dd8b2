/** A copy in which every "{n}" of a text, however deep it lies, reads as the number. */
const withNumber = <Draft>(record: Draft, number: number): Draft =>
  JSON.parse(JSON.stringify(record).replaceAll("{n}", String(number)));

/** Copies of a record, numbered from 1 and made `stepMs` apart, the last one just now. */
export function numberedDrafts<Draft extends object>(record: Draft, count: number, stepMs: number): Draft[] {
  const now = Date.now();
  return Array.from({ length: count }, (_, index) => {
    const createdAt = new Date(now - (count - 1 - index) * stepMs).toISOString();
    return { createdAt, updatedAt: createdAt, position: index, ...withNumber(record, index + 1) };
  });
}
