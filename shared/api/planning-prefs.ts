import { domain } from "./operation";

export const planningPrefsApi = domain("planningPrefs", {});
