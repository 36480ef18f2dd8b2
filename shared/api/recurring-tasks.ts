import { domain } from "./operation";

export const recurringTasksApi = domain("recurringTasks", {});
