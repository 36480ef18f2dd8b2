import { domain } from "./operation";

export const supportApi = domain("support", {});
