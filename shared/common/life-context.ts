import { z } from "zod";

export const lifeContextSchema = z.enum(["personal", "business"]);
export type LifeContext = z.infer<typeof lifeContextSchema>;
