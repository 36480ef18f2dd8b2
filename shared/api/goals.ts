import { domain } from "./operation";

export const goalsApi = domain("goals", {});
