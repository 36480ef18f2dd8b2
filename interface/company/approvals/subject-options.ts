import { groupBy } from "@shared/common/group-by";
import type { ApprovalSubjectKind } from "@shared/company/approvals";
import type { Team } from "@shared/teams/teams";
import { useMemo } from "react";
import { useResource } from "../../data/resource";
import type { SelectOptionGroup } from "../../kit/menus/select-options";
import { sortByText } from "../sort-by-text";
import { companyTemplates } from "../templates/store";
import { useActiveCompany } from "../use-company";
import { useCompanyProjects, useCompanyWork } from "../work/use-company-work";

interface Subject {
  id: string;
  title: string;
  teamId: string | null;
}

/** Groups the options by team. Those without a known team are listed under the company. */
function groupApprovalSubjects(
  subjects: readonly Subject[],
  teams: readonly Team[],
  companyName: string,
): SelectOptionGroup[] {
  const teamNames = new Map<string | null, string>(teams.map(({ id, name }) => [id, name]));
  const byName = groupBy(subjects, ({ teamId }) => teamNames.get(teamId) ?? companyName);
  return sortByText([...byName], ([name]) => name).map(([label, own]) => ({
    label,
    options: sortByText(own, ({ title }) => title).map(({ id, title }) => ({ value: id, label: title })),
  }));
}

/** Loads only what the chosen kind needs. */
export function useApprovalSubjectOptions(kind: ApprovalSubjectKind) {
  const { rootTeamId, company } = useActiveCompany();
  const sources = {
    task: useCompanyWork(kind === "task" ? rootTeamId : null),
    project: useCompanyProjects(kind === "project" ? rootTeamId : null),
    template: useResource(companyTemplates, kind === "template" ? { rootTeamId, list: "root" } : null),
  };
  const { work } = kind === "task" ? sources.task : sources.project;
  const templates = sources.template.data;
  const groups = useMemo(() => {
    const subjects = {
      task: work.tasks.filter(({ status }) => status !== "done"),
      project: work.projects,
      template: templates,
    };
    return groupApprovalSubjects(subjects[kind], work.teams, company.name);
  }, [kind, work, templates, company.name]);
  const { isLoading, error, refresh } = sources[kind];
  return { groups, isLoading, error, refresh };
}
