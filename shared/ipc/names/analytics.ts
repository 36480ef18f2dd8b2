import type { NamesOf } from "../requests";

export const analyticsNames: NamesOf<"analytics"> = {
  getCompletions: "service",
  getTeamWorkload: "service",
  getTeamProjectReport: "service",
  getTeamCompletions: "service",
};
