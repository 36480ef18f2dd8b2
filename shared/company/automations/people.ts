import { z } from "zod";
import { id } from "../../common/fields";
import { orgRoleSchema } from "../organisation";
import { AUTOMATION_LIMITS as LIMITS } from "./limits";

const user = z.strictObject({ kind: z.literal("user"), userId: id });

/** Someone whom the event names. */
export const dynamicPerson = <const Kind extends string>(kind: Kind) => z.strictObject({ kind: z.literal(kind) });

/** Whom a notification or an approval step addresses. */
export const automationPersonRefSchema = z.discriminatedUnion("kind", [
  user,
  z.strictObject({ kind: z.literal("role"), role: orgRoleSchema }),
  z.strictObject({ kind: z.literal("department"), teamId: id }),
  dynamicPerson("assignee"),
  dynamicPerson("creator"),
  dynamicPerson("actor"),
  dynamicPerson("mentioned"),
  dynamicPerson("project_owner"),
]);
export type AutomationPersonRef = z.infer<typeof automationPersonRefSchema>;

/** Who gets a task: always one person, so neither a role nor a department. */
export const automationAssigneeRefSchema = z.discriminatedUnion("kind", [
  user,
  dynamicPerson("actor"),
  dynamicPerson("creator"),
  dynamicPerson("mentioned"),
  dynamicPerson("project_owner"),
  z.strictObject({ kind: z.literal("round_robin"), userIds: z.array(id).min(2).max(LIMITS.rotation) }),
]);
export type AutomationAssigneeRef = z.infer<typeof automationAssigneeRefSchema>;
