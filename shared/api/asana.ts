import { domain } from "./operation";

export const asanaApi = domain("asana", {});
