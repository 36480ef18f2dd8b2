import type { ApprovalRequest } from "@shared/company/approvals";
import type { AutomationRule } from "@shared/company/automations/rules";
import type { AutomationRun } from "@shared/company/automations/runs";
import { t } from "../../base/i18n";

export interface RuleHistory {
  rule: Pick<AutomationRule, "id" | "name" | "enabled">;
  runs: readonly Pick<AutomationRun, "status" | "startedAt">[];
}

export interface ExtraReportSources {
  approvals?: readonly ApprovalRequest[];
  automations?: readonly RuleHistory[];
  /** Says what is missing in the report. */
  loadNotes?: readonly string[];
}

const REPORT_PAGE_LIMIT = 50;
const REPORT_MAX_PAGES = 10;
const MAX_RULES = 50;

const APPROVALS_TRUNCATED_NOTE = `Only the newest ${REPORT_PAGE_LIMIT * REPORT_MAX_PAGES} approval requests were included.`;
const AUTOMATIONS_TRUNCATED_NOTE =
  "Very busy rules were cut off at their newest runs; older runs in the range are not counted.";

async function collectPages<Item>(
  fetchPage: (query: { cursor?: string; limit: number }) => Promise<{ items: Item[]; nextCursor?: string | null }>,
  stop?: (items: readonly Item[]) => boolean,
): Promise<{ items: Item[]; isCut: boolean }> {
  const items: Item[] = [];
  let cursor: string | undefined;
  for (let count = 0; count < REPORT_MAX_PAGES; count += 1) {
    const page = await fetchPage({ ...(cursor && { cursor }), limit: REPORT_PAGE_LIMIT });
    items.push(...page.items);
    if (!page.nextCursor || stop?.(page.items)) {
      return { items, isCut: false };
    }
    cursor = page.nextCursor;
  }
  return { items, isCut: true };
}

export async function loadReportApprovals(rootTeamId: string): Promise<ExtraReportSources> {
  const { items, isCut } = await collectPages((query) => window.approvals.listRequests(rootTeamId, query));
  return { approvals: items, loadNotes: isCut ? [APPROVALS_TRUNCATED_NOTE] : [] };
}

export async function loadReportAutomations(rootTeamId: string, from: Date): Promise<ExtraReportSources> {
  const { items, nextCursor } = await window.automations.listRules(rootTeamId, {});
  const rules = items.slice(0, MAX_RULES);
  const automations = await Promise.all(
    rules.map(async (rule) => {
      const { items: runs, isCut } = await collectPages(
        (query) => window.automations.listRuns(rootTeamId, rule.id, query),
        (page) => page.some(({ startedAt }) => Date.parse(startedAt) < from.getTime()),
      );
      return { rule, runs, isCut };
    }),
  );
  const loadNotes = [];
  if (nextCursor || rules.length < items.length) {
    loadNotes.push(t("Only the first {{count}} automation rules were included.", { count: rules.length }));
  }
  if (automations.some(({ isCut }) => isCut)) {
    loadNotes.push(AUTOMATIONS_TRUNCATED_NOTE);
  }
  return { automations, loadNotes };
}
