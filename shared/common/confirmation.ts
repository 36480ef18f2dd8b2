import type { z } from "zod";

/** Checks a word that the user has to type exactly as shown before an action that can't be undone. */
export const refineConfirmation = <Schema extends z.ZodType<{ confirmation: string }>>(word: string, schema: Schema) =>
  schema.refine((request) => request.confirmation === word, {
    path: ["confirmation"],
    error: `Please type ${word} to confirm`,
  });
