import { domain } from "./operation";

export const teamFilesApi = domain("teamFiles", {});
