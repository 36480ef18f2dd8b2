/** Divides before multiplying. Rounding then makes 57 of "23 of 40", not 58. */
export const percentDone = (done: number, total: number): number => (total > 0 ? Math.round((done / total) * 100) : 0);
