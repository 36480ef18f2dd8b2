import type { NamesOf } from "../requests";

export const approvalsNames: NamesOf<"approvals"> = {
  listRequests: "service",
  getRequest: "service",
  createRequest: "service",
  updateRequest: "service",
  decideRequest: "service",
  cancelRequest: "service",
};
