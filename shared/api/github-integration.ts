import { domain } from "./operation";

export const githubIntegrationApi = domain("githubIntegration", {});
