import { domain } from "./operation";

export const analyticsApi = domain("analytics", {});
