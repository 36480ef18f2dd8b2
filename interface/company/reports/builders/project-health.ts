import { groupBy } from "@shared/common/group-by";
import type { ReportBar } from "@shared/company/report-document";
import type { Project, ProjectHealth } from "@shared/productivity/projects";
import { t } from "../../../base/i18n";
import { HEALTH_CHIP_TONES, PROJECT_HEALTH_OPTIONS, projectHealthPresentation } from "../../../core/projects/health";
import { countMetric, NO_TASKS, numberColumn, type ReportBuilder, reportDateCell, tallyTasks } from "./parts";

const HEALTH_RANKS = { off_track: 0, at_risk: 1, on_track: 2, none: 3, on_hold: 4, complete: 4 };

const healthOf = ({ health }: Project): ProjectHealth | "none" => health ?? "none";

export const buildProjectHealthReport: ReportBuilder = ({ projects, tasks }, context) => {
  const tasksOf = tallyTasks(tasks, ({ projectId }) => projectId, context);
  const byHealth = groupBy(projects, healthOf);
  const countOf = (health: ProjectHealth | "none") => byHealth.get(health)?.length ?? 0;
  const bars = PROJECT_HEALTH_OPTIONS.map(
    ({ value, label, tone }): ReportBar => ({
      label: t(label),
      value: countOf(value),
      tone: tone === "done" ? "neutral" : HEALTH_CHIP_TONES[tone],
    }),
  );
  if (byHealth.has("none")) {
    bars.push({ label: t("Not set"), value: countOf("none"), tone: "neutral" });
  }
  return {
    metrics: [
      countMetric("Active projects", projects.length),
      countMetric("On track", countOf("on_track")),
      countMetric("At risk", countOf("at_risk"), "warning"),
      countMetric("Off track", countOf("off_track"), "danger"),
    ],
    charts: projects.length > 0 ? [{ title: "Projects by health", bars }] : [],
    tables: [
      {
        title: "Projects",
        columns: [
          { key: "title", label: t("Project") },
          { key: "department", label: t("Department") },
          { key: "health", label: t("Health") },
          numberColumn("open", t("Open", { context: "tasks" })),
          numberColumn("overdue", t("Overdue")),
          numberColumn("completed", t("Done in range")),
          { key: "updated", label: t("Updated") },
        ],
        rows: projects
          .toSorted((one, other) => HEALTH_RANKS[healthOf(one)] - HEALTH_RANKS[healthOf(other)])
          .map(({ id, title, teamId, health, updatedAt }) => ({
            id,
            cells: {
              title,
              department: context.departmentName(teamId),
              health: projectHealthPresentation(health).label,
              ...(tasksOf.get(id) ?? NO_TASKS),
              updated: reportDateCell(updatedAt),
            },
          })),
      },
    ],
  };
};
