import {
  acknowledgeAccountWarningResponseSchema,
  pendingAccountWarningResponseSchema,
} from "../support/account-warnings";
import { userBlockActionResponseSchema, userBlockListResponseSchema } from "../support/blocks";
import {
  contentReportListResponseSchema,
  contentReportSchema,
  createContentReportRequestSchema,
  listContentReportsQuerySchema,
} from "../support/reports";
import { domain, op } from "./operation";

export const trustSafetyApi = domain("trustSafety", {
  createReport: op("POST /reports", {
    body: createContentReportRequestSchema,
    checked: true,
    answer: contentReportSchema,
    once: true,
  }),
  listMyReports: op("GET /reports/mine", {
    query: listContentReportsQuerySchema,
    answer: contentReportListResponseSchema,
  }),
  blockUser: op("POST /users/:userId/block", {
    emptyBody: true,
    answer: userBlockActionResponseSchema,
    gone: "USER_ALREADY_BLOCKED",
  }),
  unblockUser: op("DELETE /users/:userId/block", { answer: userBlockActionResponseSchema, gone: "USER_NOT_BLOCKED" }),
  listBlocks: op("GET /users/blocks", { answer: userBlockListResponseSchema }),
  getPendingAccountWarning: op("GET /users/me/account-warning", { answer: pendingAccountWarningResponseSchema }),
  acknowledgeAccountWarning: op("POST /users/me/account-warning/:warningId/acknowledge", {
    answer: acknowledgeAccountWarningResponseSchema,
    gone: "ACCOUNT_WARNING_ALREADY_ACKNOWLEDGED",
  }),
});
