import { domain } from "./operation";

export const approvalsApi = domain("approvals", {});
