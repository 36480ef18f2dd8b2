import { domain } from "./operation";

export const habitsApi = domain("habits", {});
