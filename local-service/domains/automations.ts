/*
 * Lets members of a company manage automation rules, try them out and read their runs. Creating,
 * changing, deleting and testing a rule all require the right `manageAutomations`, which is
 * demanded before anything else happens.
 */
import { automationsApi } from "@shared/api/automations";
import { isLoopbackUrl } from "@shared/common/loopback";
import type { AutomationAction } from "@shared/company/automations/actions";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { testRule } from "../automations/engine";
import { refuse } from "../refusal";
import { serve } from "../routes";
import { automationRules, automationRuns } from "./automation-records";
import { companyOf, demand } from "./org-records";

/**
 * Refuses webhooks that point to this computer. Only the first such action is reported, under its
 * path in the request: for the third action the key is `actions.2.config.url`. An update that
 * leaves out the actions passes, because the list then defaults to empty.
 */
function checkWebhooks(actions: readonly AutomationAction[] = []): void {
  const code = "AUTOMATION_WEBHOOK_URL_BLOCKED";
  const index = actions.findIndex(({ kind, config }) => kind === "webhook.send" && isLoopbackUrl(config.url));
  if (index >= 0) {
    refuse(400, code, { [`actions.${index}.config.url`]: [getUserErrorMessage(code)] });
  }
}

export const automationRoutes = serve(automationsApi, {
  listRules(call) {
    const { items, nextCursor = null } = automationRules.page(call);
    return { items, nextCursor };
  },
  getRule: automationRules.get,

  createRule(call) {
    demand(call, "manageAutomations");
    checkWebhooks(call.body.actions);
    return automationRules.create(call, { rootTeamId: companyOf(call).id, createdByUserId: call.user.id });
  },

  updateRule(call) {
    demand(call, "manageAutomations");
    checkWebhooks(call.body.actions);
    return automationRules.update(call);
  },

  deleteRule(call) {
    demand(call, "manageAutomations");
    automationRules.delete(call);
  },

  testRule(call) {
    demand(call, "manageAutomations");
    // Calls the imported function, not this handler: a method's name isn't a variable inside its
    // own body.
    return testRule(call, automationRules.get(call));
  },

  listRuns(call) {
    // Loading the rule first refuses a caller who can't read it, before any run is listed.
    const { id: ruleId } = automationRules.get(call);
    // `ruleId` and `newestFirst` come after the client's query, so the query can't replace them.
    const query = { ...call.query, ruleId, newestFirst: true };
    const { items, nextCursor = null } = automationRuns.page({ ...call, query });
    return { items, nextCursor };
  },
});
