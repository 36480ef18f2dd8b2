import type { NamesOf } from "../requests";

export const trustSafetyNames: NamesOf<"trustSafety"> = {
  createReport: "service",
  listMyReports: "service",
  blockUser: "service",
  unblockUser: "service",
  listBlocks: "service",
  getPendingAccountWarning: "service",
  acknowledgeAccountWarning: "service",
};
