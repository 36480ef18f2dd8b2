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

/** What a waiting run needs to continue, by the run's id. It has its own steps, because the rule may change. */
export const automationWaits = new Records(
  "automation-waits",
  z.object({ id, taskId: id, actorId: id, actions: z.array(automationActionSchema) }),
  { missing: "NOT_FOUND" },
);

/** How many tasks a rule has assigned in turn, by the id of the rule. */
export const automationTurns = new Records("automation-turns", z.object({ id, taken: z.int() }), {
  missing: "NOT_FOUND",
});
