import { groupBy } from "@shared/common/group-by";
import { t } from "../../../base/i18n";
import { sortByText } from "../../sort-by-text";
import { isProjectAtRisk } from "../../work/totals";
import {
  countMetric,
  hasBars,
  NO_TASKS,
  numberColumn,
  type ReportBuilder,
  rankedChart,
  sumOf,
  tallyTasks,
} from "./parts";

const OUTSIDE = { id: "outside", name: "Outside departments" };

export const buildDepartmentsReport: ReportBuilder = ({ departments, teams, projects, tasks }, context) => {
  const rowIdOf = ({ teamId }: { teamId: string | null }) => context.departmentId(teamId) ?? OUTSIDE.id;
  const teamsBelow = groupBy(teams, ({ parentTeamId }) => context.departmentId(parentTeamId));
  const projectsOf = groupBy(projects, rowIdOf);
  const tasksOf = tallyTasks(tasks, rowIdOf, context);
  const rows = [...sortByText(departments, ({ name }) => name), OUTSIDE]
    .map(({ id, name }) => ({
      id,
      name,
      teams: teamsBelow.get(id)?.length ?? 0,
      projects: projectsOf.get(id)?.length ?? 0,
      atRisk: projectsOf.get(id)?.filter(isProjectAtRisk).length ?? 0,
      ...(tasksOf.get(id) ?? NO_TASKS),
    }))
    .filter((row) => row.id !== OUTSIDE.id || row.projects + row.open + row.completed > 0);
  return {
    metrics: [
      countMetric("Departments", departments.length),
      countMetric("Active projects", sumOf(rows, "projects")),
      countMetric("Open tasks", sumOf(rows, "open")),
      countMetric("Overdue", sumOf(rows, "overdue"), "danger"),
      countMetric("Completed", sumOf(rows, "completed")),
    ],
    charts: [
      rankedChart("Completed by department", rows, "completed"),
      rankedChart("Open tasks by department", rows, "open"),
    ].filter(hasBars),
    tables: [
      {
        title: "Departments",
        columns: [
          { key: "name", label: t("Department") },
          numberColumn("teams", t("Teams")),
          numberColumn("projects", t("Projects")),
          numberColumn("atRisk", t("At risk")),
          numberColumn("open", t("Open", { context: "tasks" })),
          numberColumn("overdue", t("Overdue")),
          numberColumn("completed", t("Completed", { context: "tasks" })),
        ],
        rows: rows.map(({ id, name, teams, ...work }) => ({
          id,
          cells: { name, teams, ...(!context.hiddenTeams.has(id) && work) },
        })),
      },
    ],
  };
};
