import { z } from "zod";

/** Triggers and steps are choices by `kind`, each with settings of its own. */
export const variant = <const Kind extends string, Config extends z.ZodType>(kind: Kind, config: Config) =>
  z.object({ kind: z.literal(kind), config });

export const emptyConfigSchema = z.strictObject({});
