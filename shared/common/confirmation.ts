import type { z } from "zod";

/** A word that the user types out, exactly as shown, before something that can't be undone. */
export const refineConfirmation = <Schema extends z.ZodType<{ confirmation: string }>>(word: string, schema: Schema) =>
  schema.refine((request) => request.confirmation === word, {
    path: ["confirmation"],
    error: `Please type ${word} to confirm`,
  });
