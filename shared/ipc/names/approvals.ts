import type { NamesOf } from "../requests";

export const approvalsNames: NamesOf<"approvals"> = {
  listRequests: true,
  getRequest: true,
  createRequest: true,
  updateRequest: true,
  decideRequest: true,
  cancelRequest: true,
};
