import { z } from "zod";
import { id } from "../../common/fields";
import { orgRoleSchema } from "../organisation";
import { AUTOMATION_LIMITS as LIMITS } from "./limits";

const user = z.strictObject({ kind: z.literal("user"), userId: id });

/** A person who depends on the event, such as the task's assignee. */
export const dynamicPerson = <const Kind extends string>(kind: Kind) => z.strictObject({ kind: z.literal(kind) });

/** The recipients of a notification, or the approvers of a step. */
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

/** The assignee of a task. This must be a single person, so roles and departments aren't allowed. */
export const automationAssigneeRefSchema = z.discriminatedUnion("kind", [
  user,
  dynamicPerson("actor"),
  dynamicPerson("creator"),
  dynamicPerson("mentioned"),
  dynamicPerson("project_owner"),
  z.strictObject({ kind: z.literal("round_robin"), userIds: z.array(id).min(2).max(LIMITS.rotation) }),
]);
export type AutomationAssigneeRef = z.infer<typeof automationAssigneeRefSchema>;
