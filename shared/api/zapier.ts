import { domain } from "./operation";

export const zapierApi = domain("zapier", {});
