import { readAllPages } from "@shared/common/read-all-pages";
import type { AutomationRule } from "@shared/company/automations/rules";
import type { AutomationRun } from "@shared/company/automations/runs";
import { createResource } from "../../data/resource";

const PAGE_SIZE = 50;

/** All rules of a company, by the company's id. There are no events for them. */
export const automationsCache = createResource<string, readonly AutomationRule[]>({
  keyOf: (rootTeamId) => rootTeamId,
  teamOf: (rootTeamId) => rootTeamId,
  initial: [],
  read: (rootTeamId) => readAllPages((from) => window.automations.listRules(rootTeamId, { limit: PAGE_SIZE, ...from })),
});

export interface OpenRuleKey {
  rootTeamId: string;
  ruleId: string;
  /**
   * Different for each opening of the page, so that the rule is always read again. A draft based on an old rule would
   * overwrite newer changes.
   */
  opening: string;
}

const byOpening = {
  keyOf: ({ ruleId, opening }: OpenRuleKey) => `${ruleId}:${opening}`,
  teamOf: ({ rootTeamId }: OpenRuleKey) => rootTeamId,
};

export const openRule = createResource<OpenRuleKey, AutomationRule | null>({
  ...byOpening,
  initial: null,
  read: ({ rootTeamId, ruleId }) => window.automations.getRule(rootTeamId, ruleId),
});

/** Only the first page. */
export const openRuns = createResource<OpenRuleKey, readonly AutomationRun[]>({
  ...byOpening,
  initial: [],
  read: async ({ rootTeamId, ruleId }) => (await window.automations.listRuns(rootTeamId, ruleId)).items,
});
