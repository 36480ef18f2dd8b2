import { automationsApi } from "@shared/api/automations";
import { automationRuleSchema } from "@shared/company/automations/rules";
import { automationRunSchema } from "@shared/company/automations/runs";
import { Records } from "../records";
import { serve } from "../routes";
import { companyOf, demand } from "./org-records";

export const automationRules = new Records("automation-rules", automationRuleSchema, { missing: "RULE_NOT_FOUND" });
export const automationRuns = new Records("automation-runs", automationRunSchema, { missing: "NOT_FOUND" });

export const automationRoutes = serve(automationsApi, {
  listRules: (call) => ({ items: automationRules.list(call), nextCursor: null }),
  getRule: automationRules.get,

  createRule(call) {
    demand(call, "manageAutomations");
    return automationRules.create(call, { rootTeamId: companyOf(call).id, createdByUserId: call.user.id });
  },

  updateRule(call) {
    demand(call, "manageAutomations");
    return automationRules.update(call);
  },

  deleteRule(call) {
    demand(call, "manageAutomations");
    automationRules.delete(call);
  },

  testRule(call) {
    demand(call, "manageAutomations");
    const { id: ruleId, name, actions } = automationRules.get(call);
    const now = new Date().toISOString();
    return automationRuns.insert(
      call.service,
      { owner: call.user.id, team: companyOf(call).id },
      {
        ruleId,
        status: "succeeded",
        startedAt: now,
        finishedAt: now,
        subjectLabel: name,
        dryRun: true,
        steps: actions.map(({ kind }, index) => ({ index, kind, status: "succeeded", error: null, finishedAt: now })),
      },
    );
  },

  listRuns(call) {
    const { id: ruleId } = automationRules.get(call);
    const query = { ...call.query, ruleId, newestFirst: true };
    const { items, nextCursor = null } = automationRuns.page({ ...call, query });
    return { items, nextCursor };
  },
});
