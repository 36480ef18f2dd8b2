import { domain } from "./operation";

export const notesApi = domain("notes", {});
