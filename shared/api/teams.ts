import { domain } from "./operation";

export const teamsApi = domain("teams", {});
