import type { AutomationRule } from "@shared/company/automations/rules";
import type { AutomationRun } from "@shared/company/automations/runs";
import { createResource } from "../../data/resource";

const PAGE_SIZE = 50;

/** All rules of a company, by its id. No event of the service tells of them. */
export const automationsCache = createResource<string, readonly AutomationRule[]>({
  keyOf: (rootTeamId) => rootTeamId,
  teamOf: (rootTeamId) => rootTeamId,
  initial: [],
  async read(rootTeamId) {
    const rules: AutomationRule[] = [];
    let cursor: string | undefined;
    do {
      const page = await window.automations.listRules(rootTeamId, { limit: PAGE_SIZE, ...(cursor && { cursor }) });
      rules.push(...page.items);
      cursor = page.nextCursor ?? undefined;
    } while (cursor);
    return rules;
  },
});

export interface OpenRuleKey {
  rootTeamId: string;
  ruleId: string;
  /** Each opening of the page reads for itself: a draft made from a cached rule would save over newer changes. */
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

/** The first page only. */
export const openRuns = createResource<OpenRuleKey, readonly AutomationRun[]>({
  ...byOpening,
  initial: [],
  read: async ({ rootTeamId, ruleId }) => (await window.automations.listRuns(rootTeamId, ruleId)).items,
});
