import { domain } from "./operation";

export const notionApi = domain("notion", {});
