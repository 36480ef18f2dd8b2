import type { NamesOf } from "../requests";

export const trustSafetyNames: NamesOf<"trustSafety"> = {
  createReport: true,
  listMyReports: true,
  blockUser: true,
  unblockUser: true,
  listBlocks: true,
  getPendingAccountWarning: true,
  acknowledgeAccountWarning: true,
};
