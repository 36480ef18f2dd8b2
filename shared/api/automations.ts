import {
  automationRuleListQuerySchema,
  automationRuleListResponseSchema,
  automationRuleSchema,
  createAutomationRuleRequestSchema,
  updateAutomationRuleRequestSchema,
} from "../company/automations/rules";
import {
  automationRunListQuerySchema,
  automationRunListResponseSchema,
  automationRunSchema,
  testAutomationRuleRequestSchema,
} from "../company/automations/runs";
import { EVENT_CATALOG_HEADERS } from "./event-catalog";
import { domain, op } from "./operation";

const headers = EVENT_CATALOG_HEADERS;
const rule = { answer: automationRuleSchema, headers };

export const automationsApi = domain("automations", {
  listRules: op("GET /org/:rootTeamId/automations", {
    query: automationRuleListQuerySchema,
    answer: automationRuleListResponseSchema,
    shared: true,
  }),
  getRule: op("GET /org/:rootTeamId/automations/:ruleId", { ...rule, shared: true }),
  createRule: op("POST /org/:rootTeamId/automations", { body: createAutomationRuleRequestSchema, ...rule, once: true }),
  updateRule: op("PATCH /org/:rootTeamId/automations/:ruleId", { body: updateAutomationRuleRequestSchema, ...rule }),
  deleteRule: op("DELETE /org/:rootTeamId/automations/:ruleId", { headers, gone: "RULE_NOT_FOUND" }),
  /** Returns the steps that the rule would run, without running them. */
  testRule: op("POST /org/:rootTeamId/automations/:ruleId/test", {
    body: testAutomationRuleRequestSchema.default({}),
    answer: automationRunSchema,
    headers,
  }),
  listRuns: op("GET /org/:rootTeamId/automations/:ruleId/runs", {
    query: automationRunListQuerySchema,
    answer: automationRunListResponseSchema,
    shared: true,
  }),
});
