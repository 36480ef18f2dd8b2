import { domain } from "./operation";

export const projectsApi = domain("projects", {});
