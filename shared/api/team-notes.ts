import { domain } from "./operation";

export const teamNotesApi = domain("teamNotes", {});
