import type { NamesOf } from "../requests";

export const githubIntegrationNames: NamesOf<"githubIntegration"> = {
  connect: true,
  cancelConnect: true,
  getStatus: true,
  disconnect: true,
  listRepos: true,
  searchItems: true,
  linkToTask: true,
  unlinkFromTask: true,
};
