import type { NamesOf } from "../requests";

export const githubIntegrationNames: NamesOf<"githubIntegration"> = {
  connect: "main",
  cancelConnect: "main",
  getStatus: "service",
  disconnect: "service",
  listRepos: "service",
  searchItems: "service",
  linkToTask: "service",
  unlinkFromTask: "service",
};
