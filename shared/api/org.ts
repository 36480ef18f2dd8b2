import { domain } from "./operation";

export const orgApi = domain("org", {});
