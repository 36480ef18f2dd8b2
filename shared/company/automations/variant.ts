import { z } from "zod";

/** Triggers and steps have a `kind`, and each kind has its own settings. */
export const variant = <const Kind extends string, Config extends z.ZodType>(kind: Kind, config: Config) =>
  z.object({ kind: z.literal(kind), config });

/** Does not accept settings that the kind doesn't have. */
export const strictVariant = <const Kind extends string, Shape extends z.core.$ZodShape>(kind: Kind, shape: Shape) =>
  variant(kind, z.strictObject(shape));

export const emptyConfigSchema = z.strictObject({});
export const emptyVariant = <const Kind extends string>(kind: Kind) => variant(kind, emptyConfigSchema);
