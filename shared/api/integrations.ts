import { domain } from "./operation";

export const integrationsApi = domain("integrations", {});
