import type { ZapierHookFilters } from "@shared/integrations/zapier";
import { TASK_PRIORITY_LABELS, TASK_STATUS_LABELS } from "@shared/productivity/task-labels";
import { t } from "../../base/i18n";
import { joinMeta } from "../kit/wording";

export function formatZapierSummary(appCount: number, zapCount: number): string {
  if (appCount === 0 && zapCount === 0) {
    return t("Not connected");
  }
  return joinMeta(
    appCount === 1 ? t("1 connected app") : t("{{count}} connected apps", { count: appCount }),
    zapCount === 1 ? t("1 Zap") : t("{{count}} Zaps", { count: zapCount }),
  );
}

/** One text for each filter that is set. */
export const summarizeZapierHookFilters = (filters: ZapierHookFilters): (string | undefined)[] => [
  filters.projectId && t("Project: Selected project"),
  filters.categoryId && t("Category: Selected category"),
  filters.assigneeId && t("Assignee: Selected person"),
  filters.priority && t("Priority: {{priority}}", { priority: t(TASK_PRIORITY_LABELS[filters.priority]) }),
  filters.toStatus && t("Moved to: {{status}}", { status: t(TASK_STATUS_LABELS[filters.toStatus]) }),
];
