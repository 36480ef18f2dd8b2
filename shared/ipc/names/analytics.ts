import type { NamesOf } from "../requests";

export const analyticsNames: NamesOf<"analytics"> = {
  getCompletions: true,
  getTeamWorkload: true,
  getTeamProjectReport: true,
  getTeamCompletions: true,
};
