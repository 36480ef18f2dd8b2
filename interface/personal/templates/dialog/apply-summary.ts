import type { TemplateApplySummary } from "@shared/productivity/template-preview";
import { countNouns } from "../../../base/count-nouns";
import { t } from "../../../base/i18n";

/** "1 project and 2 tasks" */
export const formatTemplateApplySummary = ({ projectCount, taskCount, routineCount }: TemplateApplySummary): string =>
  [
    { count: projectCount, noun: t("project") },
    { count: taskCount, noun: taskCount === 1 ? t("task") : t("tasks") },
    { count: routineCount, noun: routineCount === 1 ? t("routine") : t("routines") },
  ]
    .filter(({ count }) => count > 0)
    .map(({ count, noun }) => countNouns(count, noun))
    .join(` ${t("and")} `);
