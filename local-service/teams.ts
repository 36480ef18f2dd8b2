import { id } from "@shared/common/fields";
import { lifeContextSchema } from "@shared/common/life-context";
import { z } from "zod";
import { Records } from "./records";

const teamSchema = z.object({
  id,
  name: z.string(),
  lifeContext: lifeContextSchema,
  members: z.array(z.object({ userId: id, role: z.enum(["guest", "member", "manager", "admin", "owner"]) })),
});
export type Team = z.infer<typeof teamSchema>;

export const teams = new Records("teams", teamSchema, { missing: "TEAM_NOT_FOUND" });
