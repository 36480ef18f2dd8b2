import type { Team } from "@shared/teams/teams";
import { invalidateTeamDetailCache } from "../../core/teams/data/section";
import { refuseInOtherAccount, watchAccount } from "../../data/write-queue";
import { type CompanySummary, companySummary } from "../summary";

function withDepartment(summary: CompanySummary, team: Team): CompanySummary {
  const index = summary.departments.findIndex(({ id }) => id === team.id);
  return {
    ...summary,
    departments: index < 0 ? [...summary.departments, team] : summary.departments.with(index, team),
  };
}

/** Creates or changes a department or the company. The answer is shown before the summary is reloaded. */
export async function writeDepartment(send: () => Promise<Team>): Promise<Team> {
  const isSameAccount = watchAccount();
  const team = await companySummary.write({
    send,
    commit: (summary, answer, rootTeamId) =>
      answer.parentTeamId === rootTeamId ? withDepartment(summary, answer) : summary,
  });
  refuseInOtherAccount(isSameAccount);
  invalidateTeamDetailCache(team.id);
  companySummary.outdate(team.parentTeamId ?? team.id);
  return team;
}
