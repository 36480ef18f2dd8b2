import { id } from "@shared/common/fields";
import { automationActionSchema } from "@shared/company/automations/actions";
import { automationRuleSchema } from "@shared/company/automations/rules";
import { automationRunSchema } from "@shared/company/automations/runs";
import { z } from "zod";
import { Records } from "../records";

export const automationRules = new Records("automation-rules", automationRuleSchema, {
  missing: "RULE_NOT_FOUND",
  isGranted: () => false,
});
export const automationRuns = new Records("automation-runs", automationRunSchema, {
  missing: "NOT_FOUND",
  isGranted: () => false,
});

/** What a waiting run needs to go on, under the run's id. It keeps its steps, whatever becomes of the rule's. */
export const automationWaits = new Records(
  "automation-waits",
  z.object({ id, taskId: id, actorId: id, actions: z.array(automationActionSchema) }),
  { missing: "NOT_FOUND" },
);

/** How many turns have been handed out, under the rule's id. */
export const automationTurns = new Records("automation-turns", z.object({ id, taken: z.int() }), {
  missing: "NOT_FOUND",
});
