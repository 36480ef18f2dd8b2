import { domain } from "./operation";

export const automationsApi = domain("automations", {});
